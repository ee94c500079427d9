/*
 * Lets the clients of one machine agree through a locked file on who runs the server. The holder
 * of the lock writes the port into the file, and the others read it there. A repeated check takes
 * over a lock that has become free and restarts a server after an outage.
 */
#include "practice/SharedServer.h"

#include "engine/Log.h"
#include "engine/Scheduler.h"
#include "practice/Outage.h"
#include "practice/answers/Activities.h"

#include <chrono>
#include <cstdlib>
#include <fcntl.h>
#include <stdexcept>
#include <string>
#include <sys/file.h>
#include <thread>
#include <unistd.h>
#include <utility>

namespace practice {

namespace {

constexpr int neighbours = 300;

} // namespace

SharedServer::SharedServer(std::filesystem::path folder)
    : folder(std::move(folder)), file(open((this->folder / "server").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600))
{
	if (file < 0) {
		throw std::runtime_error("the folder of the practice server can't be used: " + this->folder.string());
	}
	// The other client may still be starting the server.
	constexpr int patience = 1000;
	// Waits about ten seconds, 1000 times 10 ms. Each round tries the lock first, in case the
	// other client ends before it has written its port.
	for (int tries = 0; !run() && knownPort == 0; ++tries) {
		if (tries == patience) {
			throw std::runtime_error("another client doesn't tell the port of its practice server");
		}
		std::this_thread::sleep_for(std::chrono::milliseconds(10));
		knownPort = readPort();
	}
	engine::scheduler().every(
	    1, [this] { keepRunning(); }, life());
}

SharedServer::~SharedServer()
{
	// Stores everything before another client may take over.
	server.reset();
	close(file);
}

bool SharedServer::run()
{
	// Returns at once instead of waiting, and also succeeds if this client still holds the lock
	// after an outage.
	if (flock(file, LOCK_EX | LOCK_NB) != 0) {
		return false;
	}
	// An earlier port would mislead clients that start meanwhile.
	if (knownPort == 0 && ftruncate(file, 0) != 0) {
		throw std::runtime_error("the port of the practice server can't be written");
	}
	server.emplace(address, knownPort, folder / "worlds.db");
	server->neighbours = neighbours;
	server->of<Calendar>().isFollowed = true;
	knownPort = server->port();
	const std::string port = std::to_string(knownPort);
	if (pwrite(file, port.data(), port.size(), 0) != std::ssize(port)) {
		throw std::runtime_error("the port of the practice server can't be written");
	}
	return true;
}

int SharedServer::readPort() const
{
	// The last byte stays zero, so atoi finds the end. An empty file gives 0, which means that no
	// port is known yet.
	char digits[8] = {};
	return pread(file, digits, sizeof(digits) - 1, 0) > 0 ? std::atoi(digits) : 0;
}

void SharedServer::keepRunning()
{
	if (server && !server->of<Outage>().hasBegun) {
		return;
	}
	server.reset();
	try {
		run();
		hasFailed = false;
	} catch (const std::runtime_error& failure) {
		if (!std::exchange(hasFailed, true)) {
			engine::log(failure.what());
		}
		server.reset();
		// Gives up the lock, so that another client can try.
		flock(file, LOCK_UN);
	}
}

} // namespace practice
