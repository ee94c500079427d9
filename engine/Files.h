#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The files that ship with the client, found by the names that layouts, tables and screens use.
//
// A name is looked for in every search path, then in the application folder itself. One that is absolute or
// climbs with ".." is never found, wherever it would lead.
class Files {
public:
	using Path = std::filesystem::path;

	Files();

	// A folder of the application, or any by its full path; the first one added is asked first.
	void addSearchPath(const Path& folder);
	// A finished download: its files take the place of those that shipped, so it is asked before all others.
	void addDownload(const Path& folder);
	// In the order in which they are asked.
	const std::vector<Path>& searchPaths() const { return folders; }

	// A missing file costs one log line.
	std::optional<std::string> read(std::string_view name) const;
	bool exists(std::string_view name) const { return find(name).has_value(); }
	// The full path.
	std::optional<Path> find(std::string_view name) const;

	// Where the client keeps what outlives the run; empty when nothing does.
	const Path& writablePath() const { return writable; }
	// By its full path. Whoever reads it meets the old content or the new one, never a part.
	bool write(const Path& file, std::string_view content) const;

private:
	Path application;
	Path writable;
	std::vector<Path> folders;
};

Files& files();

// Is this a name below a folder, with nothing in it that leads out?
bool staysInside(const std::filesystem::path& name);
std::optional<std::string> readFile(const std::filesystem::path& file);

} // namespace engine
