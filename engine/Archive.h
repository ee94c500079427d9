#pragma once

#include <filesystem>
#include <stop_token>
#include <string>

namespace engine {

// Unpacks a zip archive into a folder and returns an error message, or "" on success. Links and names that lead out of
// the folder are errors.
std::string unpackArchive(const std::filesystem::path& archive, const std::filesystem::path& folder,
                          std::stop_token stop = {});

} // namespace engine
