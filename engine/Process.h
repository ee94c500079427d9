#pragma once

#include <optional>
#include <string>
#include <vector>

namespace engine {

// What the client asks of the device for the program itself.
class Process {
public:
	// The program ends after this frame, with everything put away as it should be.
	void end(int code) { exitCode = code; }
	const std::optional<int>& ended() const { return exitCode; }

	// Shows a web page outside the client. Anything but http and https is refused.
	void openAddress(const std::string& address);
	// For tests: on a clock that only frames move, pages are only written down.
	const std::vector<std::string>& openedAddresses() const { return opened; }

private:
	std::optional<int> exitCode;
	std::vector<std::string> opened;
};

Process& process();

} // namespace engine
