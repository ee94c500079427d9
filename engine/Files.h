#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Finds the files of the client by the relative names that layouts, tables and screens use.
//
// Names are looked up in each search path and then in the application folder. Absolute names and names with ".." are
// never found.
class Files {
public:
	using Path = std::filesystem::path;

	Files();

	// Takes a folder of the application or a full path. Folders that were added first are searched first.
	void addSearchPath(const Path& folder);
	// Adds a finished download, whose files replace those of the application. It is searched before all other folders.
	void addDownload(const Path& folder);
	// In search order.
	const std::vector<Path>& searchPaths() const { return folders; }

	// Logs a missing file.
	std::optional<std::string> read(std::string_view name) const;
	bool exists(std::string_view name) const { return find(name).has_value(); }
	// Returns the full path.
	std::optional<Path> find(std::string_view name) const;

	// The folder for settings and downloads. Empty if nothing is stored.
	const Path& writablePath() const { return writable; }
	// Replaces the file in one step, so readers see either the old or the new content. Needs a full path.
	bool write(const Path& file, std::string_view content) const;

private:
	Path application;
	Path writable;
	std::vector<Path> folders;
};

Files& files();

// Tells whether a relative name can't lead out of its folder.
bool staysInside(const std::filesystem::path& name);
std::optional<std::string> readFile(const std::filesystem::path& file);

} // namespace engine
