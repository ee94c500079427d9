/*
 * Finds, reads and writes files by way of an ordered list of folders, in which the first match
 * wins. Downloads stand at the front, then the added search paths, then the application folder.
 * find() decides where a name leads, and read() builds on it. Names are checked by staysInside()
 * before any folder is tried.
 */
#include "engine/Files.h"

#include "engine/Engine.h"
#include "engine/Log.h"
#include "engine/Single.h"

#include <algorithm>
#include <fstream>
#include <system_error>

namespace engine {

namespace {

std::filesystem::path fullPath(const std::filesystem::path& folder)
{
	// An empty path stays empty, which marks that nothing is stored; absolute() would not keep
	// that meaning.
	return folder.empty() ? folder : std::filesystem::absolute(folder).lexically_normal();
}

} // namespace

Files::Files()
    : application(fullPath(Engine::current()->settings.application)),
      writable(fullPath(Engine::current()->settings.writable)), folders{application}
{
}

void Files::addSearchPath(const Path& folder)
{
	// Inserted before the last entry, the application folder. If the folder is a full path, "/"
	// yields it unchanged.
	folders.insert(folders.end() - 1, application / folder);
}

void Files::addDownload(const Path& folder)
{
	// A download has the same folders as the application, so all search paths apply to it, too.
	std::vector<Path> paths;
	for (const Path& path : folders) {
		// With /app/res and /app as folders, the download /dl adds /dl/res and /dl. Search paths
		// outside the application have no counterpart and are skipped.
		const Path inside = path.lexically_relative(application);
		if (staysInside(inside)) {
			paths.push_back((application / folder / inside).lexically_normal());
		}
	}
	// Adding a download again moves its folders to the front instead of listing them twice.
	std::erase_if(folders, [&paths](const Path& path) { return std::ranges::find(paths, path) != paths.end(); });
	folders.insert(folders.begin(), paths.begin(), paths.end());
}

std::optional<Files::Path> Files::find(std::string_view name) const
{
	if (!staysInside(name)) {
		return std::nullopt;
	}
	for (const Path& folder : folders) {
		std::error_code missing;
		Path file = folder / name;
		if (std::filesystem::is_regular_file(file, missing)) {
			return file;
		}
	}
	return std::nullopt;
}

std::optional<std::string> Files::read(std::string_view name) const
{
	const auto file = find(name);
	auto content = file ? readFile(*file) : std::nullopt;
	if (!content) {
		log("missing file: " + std::string(name));
	}
	return content;
}

bool Files::write(const Path& file, std::string_view content) const
{
	if (!file.is_absolute()) {
		log("refused to write a file without a full path: " + file.string());
		return false;
	}
	// Written beside the target, so that renaming stays within one folder and a failed write
	// leaves the old file untouched.
	Path unfinished = file;
	unfinished += ".new";
	std::error_code failure;
	std::filesystem::create_directories(file.parent_path(), failure);
	std::ofstream out(unfinished, std::ios::binary);
	out.write(content.data(), static_cast<std::streamsize>(content.size()));
	// Closed before the check, since buffered data may fail to be written only now.
	out.close();
	if (out) {
		std::filesystem::rename(unfinished, file, failure);
	}
	if (!out || failure) {
		log("could not write the file " + file.string());
		return false;
	}
	return true;
}

Files& files()
{
	return single<Files>();
}

bool staysInside(const std::filesystem::path& name)
{
	// Compares whole parts of the path: "a..b" is allowed, "a/../b" is not. An empty name is
	// refused.
	return !name.empty() && !name.is_absolute() && std::ranges::find(name, "..") == name.end();
}

std::optional<std::string> readFile(const std::filesystem::path& file)
{
	std::error_code failure;
	const std::uintmax_t size = std::filesystem::file_size(file, failure);
	std::ifstream in(file, std::ios::binary);
	if (failure || !in) {
		return std::nullopt;
	}
	std::string content(size, '\0');
	in.read(content.data(), static_cast<std::streamsize>(content.size()));
	// An empty file gives an empty string. If fewer bytes arrive than the size promised, there is
	// no result.
	return in ? std::optional(std::move(content)) : std::nullopt;
}

} // namespace engine
