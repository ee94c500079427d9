#pragma once

#include <optional>
#include <string>
#include <vector>

namespace engine {

// Ends the program and opens web pages.
class Process {
public:
	// Ends the program in an orderly way after this frame.
	void end(int code) { exitCode = code; }
	const std::optional<int>& ended() const { return exitCode; }

	// Opens a web page in the browser. Only http and https addresses are accepted.
	void openAddress(const std::string& address);
	// For tests: without real time, no browser is started.
	const std::vector<std::string>& openedAddresses() const { return opened; }

private:
	std::optional<int> exitCode;
	std::vector<std::string> opened;
};

Process& process();

} // namespace engine
