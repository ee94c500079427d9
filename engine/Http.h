#pragma once

#include "engine/Life.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class HttpTransfer;

// A client for web servers, over http and https with a valid certificate. Callbacks run in a later frame and only while
// the owner exists. Addresses are never logged, because they can contain secrets.
class Http {
public:
	Http();
	~Http();

	// `done` tells whether a complete answer has arrived, whatever its status.
	using Answer = std::function<void(bool done, int status, const std::string& body)>;
	void get(const std::string& address, Answer answer, Life owner);
	// The same for data that decides what to trust: plain http is refused, except to a server on this machine.
	void getSecurely(const std::string& address, Answer answer, Life owner);

	// Downloads a file of a known size and resumes an earlier, incomplete attempt.
	void download(const std::string& address, const std::filesystem::path& file, std::uint64_t size,
	              std::function<void(bool done)> finished, Life owner);

private:
	bool move();
	void begin(std::unique_ptr<HttpTransfer> transfer);

	void* transport;
	std::vector<std::unique_ptr<HttpTransfer>> transfers;
};

Http& http();

// Escapes a text for use in an address.
std::string addressPart(std::string_view text);

} // namespace engine
