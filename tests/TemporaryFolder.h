#pragma once

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <system_error>

// The path of a new folder, which is deleted with its content at the end. Each run of a test has its own.
class TemporaryFolder : public std::filesystem::path {
public:
	TemporaryFolder() : path(create()) {}
	~TemporaryFolder() { std::filesystem::remove_all(*this); }
	TemporaryFolder(const TemporaryFolder&) = delete;
	TemporaryFolder& operator=(const TemporaryFolder&) = delete;

private:
	static std::string create()
	{
		std::string name = std::filesystem::temp_directory_path() / "test-XXXXXX";
		if (!mkdtemp(name.data())) {
			throw std::system_error(errno, std::generic_category(), name);
		}
		return name;
	}
};
