#pragma once

#include "engine/Network.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace practice {

// A small web server in the client's own process, for whatever the client fetches.
class HttpServer {
public:
	struct Answer {
		std::string body;
		int status = 200;
		std::string header;                       // further lines, each with its end
		std::size_t cutAfter = std::string::npos; // so much of the body, then the line breaks; later parts come whole
	};

	HttpServer();

	// The full address of something that lies on this server.
	std::string address(std::string_view path) const;
	// By the paths that are asked for: "/notice.json?lang=zh", or "/notice.json" whatever the question is.
	std::map<std::string, Answer, std::less<>> answers;
	// Nobody gets an answer while it is silent.
	bool silent = false;
	// The paths that were asked for, in order; with what followed "Range: bytes=", where a part was wanted.
	std::vector<std::string> asked;

private:
	struct Client {
		std::unique_ptr<engine::Connection> connection;
		std::string request;
	};

	void serve();
	void answer(Client& client, std::string_view request);

	std::unique_ptr<engine::Listener> listener;
	std::vector<Client> clients;
};

} // namespace practice
