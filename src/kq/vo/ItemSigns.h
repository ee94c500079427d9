#pragma once

// Paints the icons of items that have no files yet, also for screens that only know the name of the file.
void paintItemSigns();
