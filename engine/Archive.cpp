/*
 * Unpacks a zip archive entry by entry with libarchive, writing each regular file below the target
 * folder in pieces. Every name is checked before its file is touched, and the first mistake ends
 * the work, leaving files already written in place. Errors travel upwards as texts, with an empty
 * text for success.
 */
#include "engine/Archive.h"

#include "engine/Files.h"

#include <archive.h>
#include <archive_entry.h>

#include <clocale>
#include <fstream>
#include <memory>

namespace engine {

namespace {

// Lets libarchive read file names as UTF-8, whatever the locale of the device is.
class Utf8Names {
public:
	// If the locale can't be made, newlocale gives null, and uselocale(null) only reports the
	// current locale without changing it.
	Utf8Names() : utf8(newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr)), before(uselocale(utf8)) {}
	~Utf8Names()
	{
		// The former locale must be back in place first, because a locale in use must not be
		// freed.
		uselocale(before);
		if (utf8) {
			freelocale(utf8);
		}
	}

private:
	const locale_t utf8;
	const locale_t before;
};

std::string mistakeOf(archive* reader)
{
	const char* text = archive_error_string(reader);
	return text ? text : "it is damaged";
}

std::string unpackFile(archive* reader, const std::filesystem::path& file, const std::stop_token& stop)
{
	std::error_code failure;
	std::filesystem::create_directories(file.parent_path(), failure);
	std::ofstream out(file, std::ios::binary);
	char piece[65536];
	la_ssize_t length = 0;
	// A length of 0 is the end of the entry and a negative one a failure of the archive.
	while (out && (length = archive_read_data(reader, piece, sizeof piece)) > 0) {
		if (stop.stop_requested()) {
			return "stopped";
		}
		out.write(piece, length);
	}
	// Closing writes out what is still buffered, so a full disk may show up only here, before the
	// stream is tested below.
	out.close();
	if (length < 0) {
		return mistakeOf(reader);
	}
	return out ? "" : "could not write " + file.filename().string();
}

} // namespace

std::string unpackArchive(const std::filesystem::path& archive, const std::filesystem::path& folder,
                          std::stop_token stop)
{
	const Utf8Names names;
	const std::unique_ptr<struct archive, decltype(&archive_read_free)> reader(archive_read_new(), archive_read_free);
	archive_read_support_format_zip(reader.get());
	if (archive_read_open_filename(reader.get(), archive.c_str(), 65536) != ARCHIVE_OK) {
		return mistakeOf(reader.get());
	}
	archive_entry* entry = nullptr;
	int result = 0;
	// Entries with mere warnings are still unpacked. ARCHIVE_EOF is positive and would pass the
	// first test, so it needs its own.
	while ((result = archive_read_next_header(reader.get(), &entry)) >= ARCHIVE_WARN && result != ARCHIVE_EOF) {
		const char* name = archive_entry_pathname(entry);
		if (!name || !staysInside(name)) {
			return "it contains a name that leads out of the folder";
		}
		const auto kind = archive_entry_filetype(entry);
		if (kind == AE_IFDIR) {
			// Folders arise from the paths of their files, so empty ones are not created.
			continue;
		}
		if (kind != AE_IFREG) {
			return std::string(name) + " is not a regular file";
		}
		if (const std::string mistake = unpackFile(reader.get(), folder / name, stop); !mistake.empty()) {
			return mistake;
		}
	}
	return result == ARCHIVE_EOF ? "" : mistakeOf(reader.get());
}

} // namespace engine
