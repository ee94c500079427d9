/*
 * Serves fixed answers over HTTP on the local machine. The listener calls serve, which takes in
 * new connections, collects what each client has sent and passes one complete request per client
 * and call to answer. That looks up the path in answers, notes it in asked and sends the reply. A
 * client whose connection is set to null is removed at the end of serve, so the list does not
 * change while it is walked.
 */
#include "practice/HttpServer.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <utility>

using namespace engine;

namespace practice {

namespace {

// These keep the memory and the connections of the program from running out, whatever the clients do.
constexpr std::size_t mostClients = 100;
constexpr std::size_t longestRequest = 1 << 16;
constexpr std::size_t mostRemembered = 1000;

} // namespace

HttpServer::HttpServer()
{
	// HTTP libraries that read this variable then connect directly, even where a proxy is
	// configured. It applies to the whole process.
	setenv("no_proxy", "127.0.0.1", 1);
	// Port 0 lets the system choose a free port, which address() then reads. The callback holds
	// this, so the server must not be moved.
	listener = network().listen("127.0.0.1", 0, [this] { serve(); });
}

std::string HttpServer::address(std::string_view path) const
{
	return "http://127.0.0.1:" + std::to_string(listener->port()) + std::string(path);
}

void HttpServer::serve()
{
	while (auto connection = listener->accept()) {
		if (clients.size() >= mostClients) {
			clients.erase(clients.begin());
		}
		clients.push_back({std::move(connection)});
	}
	for (Client& client : clients) {
		client.request += client.connection->receive();
		// A request ends with an empty line and can arrive in pieces, so the text is kept until
		// then.
		const std::size_t end = client.request.find("\r\n\r\n");
		if (!silent && end != std::string::npos) {
			answer(client, client.request.substr(0, end));
			client.request.erase(0, end + 4);
		}
		if (client.request.size() > longestRequest) {
			client.connection = nullptr;
		}
	}
	std::erase_if(clients, [](const Client& client) {
		return !client.connection || client.connection->state() == Connection::State::Closed;
	});
}

void HttpServer::answer(Client& client, std::string_view request)
{
	constexpr std::string_view get = "GET ";
	constexpr std::string_view range = "Range: bytes=";
	const std::string_view wanted = request.starts_with(get) ? request.substr(get.size()) : "";
	const std::string_view path = wanted.substr(0, wanted.find(' '));
	if (asked.size() >= mostRemembered) {
		asked.erase(asked.begin());
	}
	asked.emplace_back(path);

	// An entry with the exact query wins; otherwise "/notice.json?lang=en" falls back to
	// "/notice.json".
	auto found = answers.find(path);
	if (found == answers.end()) {
		found = answers.find(path.substr(0, path.find('?')));
	}
	Answer answer = found == answers.end() ? Answer{"not here", 404} : found->second;
	if (const std::size_t part = request.find(range); part != std::string_view::npos) {
		// For "Range: bytes=500-" this is "500-", and parsing stops at the dash. If the header is
		// the last line, no line end is found and substr takes the rest.
		const std::string_view from =
		    request.substr(part + range.size(), request.find("\r\n", part) - part - range.size());
		asked.back().append(" ").append(from);
		std::size_t first = 0;
		std::from_chars(from.data(), from.data() + from.size(), first);
		if (answer.status == 200) {
			answer.body.erase(0, first);
			answer.status = 206;
		}
	}
	const std::size_t sent = answer.status == 206 ? std::string::npos : answer.cutAfter;
	// Content-Length gives the full size even if the body is cut: of 1000 bytes with cutAfter 400,
	// 400 are sent. The client can tell that 600 are missing and ask for them with a range, which
	// is not cut.
	client.connection->send("HTTP/1.1 " + std::to_string(answer.status) +
	                        " -\r\nContent-Length: " + std::to_string(answer.body.size()) + "\r\n" + answer.header +
	                        "\r\n" + answer.body.substr(0, sent));
	if (sent < answer.body.size()) {
		client.connection = nullptr;
	}
}

} // namespace practice
