#pragma once

// Paints pictures that have no files yet: persons with the heads of their puppets, and common things as signs.
void paintMissingArt();
