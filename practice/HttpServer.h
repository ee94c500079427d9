#pragma once

#include "engine/Network.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace practice {

// A small web server within this process. It answers with what `answers` holds: for the account service of the practice
// server, and for tests.
class HttpServer {
public:
	struct Answer {
		std::string body;
		int status = 200;
		// Further header lines, each with its line end.
		std::string header;
		// Closes the connection after so many bytes of the body, except for requests of a range.
		std::size_t cutAfter = std::string::npos;
	};

	HttpServer();

	// The full address of a path on this server.
	std::string address(std::string_view path) const;
	// By path: with the query ("/notice.json?lang=zh"), or without it for all queries.
	std::map<std::string, Answer, std::less<>> answers;
	// A silent server answers no requests.
	bool silent = false;
	// The latest requested paths in order, each followed by the requested range, if any.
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
