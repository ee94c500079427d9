#pragma once

#include <filesystem>

// Walks through everything there is to see, without a window, and leaves one picture each in the folder, named after
// what it shows. False when one could not be saved.
bool showTour(const std::filesystem::path& folder);
