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

// Asks web servers, over http and https only; a server's certificate must be good. Answers come in a later frame, and
// only while their owner is there. Addresses may carry secrets, so none is ever logged.
class Http {
public:
	Http();
	~Http();

	// Done: an answer came whole, whatever its status.
	using Answer = std::function<void(bool done, int status, const std::string& body)>;
	void get(const std::string& address, Answer answer, Life owner);

	// Into a file of a known size. What an earlier attempt has left of it is not asked for again.
	void download(const std::string& address, const std::filesystem::path& file, std::uint64_t size,
	              std::function<void(bool done)> finished, Life owner);

private:
	bool move();
	void begin(std::unique_ptr<HttpTransfer> transfer);

	void* transport;
	std::vector<std::unique_ptr<HttpTransfer>> transfers;
};

Http& http();

// A text as it stands inside an address.
std::string addressPart(std::string_view text);

} // namespace engine
