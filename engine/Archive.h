#pragma once

#include <filesystem>
#include <stop_token>
#include <string>

namespace engine {

// Unpacks a zip archive and says what is wrong with it, if anything. Only plain files below the folder come out of it:
// a link, or a name that leads elsewhere, is a mistake.
std::string unpackArchive(const std::filesystem::path& archive, const std::filesystem::path& folder,
                          std::stop_token stop = {});

} // namespace engine
