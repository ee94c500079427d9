#pragma once

#include "engine/Life.h"
#include "practice/Server.h"

#include <filesystem>
#include <optional>

namespace practice {

// The practice server of all clients on this machine, whose worlds are kept in a folder. The first client runs it, and
// a locked file tells its port to the others. When that client ends, however it does, another one goes on with the
// server at the same port. When the worlds can't be stored, the server stops until they can.
class SharedServer : public engine::Living {
public:
	// Throws std::runtime_error if the folder can't be used.
	explicit SharedServer(std::filesystem::path folder);
	~SharedServer();

	int port() const { return knownPort; }
	// None while another client runs it.
	std::optional<Server> server;

	static constexpr const char* address = "127.0.0.1";

private:
	// False while another client runs the server.
	bool run();
	int readPort() const;
	// Starts the server if no client runs it or if it has failed.
	void keepRunning();

	const std::filesystem::path folder;
	const int file;
	int knownPort = 0;
	bool hasFailed = false;
};

} // namespace practice
