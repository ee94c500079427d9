/*
 * Sends web requests through the engine to a practice server in the same process and checks which
 * ones are answered, refused or dropped. A test sets the server's answers, then get() starts a
 * request and runs frames until its time is over. Nothing is delivered before the first of these
 * frames.
 */
#include "engine/Http.h"

#include "engine/Engine.h"
#include "engine/Network.h"
#include "engine/Process.h"
#include "practice/HttpServer.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

class Web : public testing::Test {
protected:
	// Returns the answer, for example "200 body", or "nothing" after a failure.
	std::string get(const std::string& address, double seconds = 0.1, decltype(&Http::get) method = &Http::get)
	{
		std::string answer = "never";
		// Ends with this function, so an answer that comes too late can't write to the local
		// variables.
		const Living asking;
		(http().*method)(
		    address,
		    [&](bool done, int status, const std::string& body) {
			    answer = done ? std::to_string(status) + " " + body : "nothing" + body;
		    },
		    asking.life());
		// The callback must not run inside the call that starts the request.
		EXPECT_EQ(answer, "never");
		// The limit of 0.01 absorbs rounding errors: 0.1 seconds give one frame, 31 seconds give
		// 310.
		for (; seconds > 0.01; seconds -= 0.1) {
			running.frame(0.1);
		}
		return answer;
	}

	Engine running;
	practice::HttpServer server;
};

} // namespace

TEST_F(Web, FetchesWebPagesOnly)
{
	server.answers["/notice?name=%E5%85%B3%E7%BE%BD%26"] = {"hello"};
	server.answers["/moved"] = {"", 302, "Location: /notice?name=%E5%85%B3%E7%BE%BD%26\r\n"};
	server.answers["/file"] = {"", 302, "Location: file:///etc/hostname\r\n"};
	server.answers["/round"] = {"", 302, "Location: /round\r\n"};
	server.answers["/flood"] = {std::string(20 << 20, 'x')};
	// The "&" has to be sent as %26, or it would end the name and begin another parameter.
	EXPECT_EQ(get(server.address("/notice?name=" + addressPart("关羽&"))), "200 hello");
	EXPECT_EQ(get(server.address("/moved")), "200 hello");
	EXPECT_EQ(get(server.address("/unknown")), "404 not here");
	// A redirect to a local file, an endless redirect, a body of 20 MiB and addresses that aren't
	// of the web all end alike, without any body.
	for (const std::string& refused : {server.address("/file"), server.address("/round"), server.address("/flood"),
	                                   std::string("file:///etc/hostname"), std::string("nonsense"), std::string()}) {
		EXPECT_EQ(get(refused), "nothing") << refused;
	}
}

TEST_F(Web, SecureRequestsUsePlainHttpOnThisMachineOnly)
{
	server.answers["/manifest"] = {"{}"};
	server.answers["/moved"] = {"", 302, "Location: /manifest\r\n"};
	const std::string port = server.address("").substr(server.address("").rfind(':'));
	// This address reaches the same server, but isn't known to be one of this machine.
	const std::string remote = "http://0.0.0.0" + port + "/manifest";
	// Shows that the address works, so the failure in the next line is due to getSecurely() alone.
	EXPECT_EQ(get(remote), "200 {}");
	EXPECT_EQ(get(remote, 0.1, &Http::getSecurely), "nothing");
	EXPECT_EQ(get(server.address("/manifest"), 0.1, &Http::getSecurely), "200 {}");
	// Both addresses are on this machine, but a secure request doesn't follow the redirect between
	// them.
	EXPECT_EQ(get(server.address("/moved"), 0.1, &Http::getSecurely), "nothing");
	// What stands before the "@" is a user name; the host is 0.0.0.0.
	EXPECT_EQ(get("http://localhost@0.0.0.0" + port + "/manifest", 0.1, &Http::getSecurely), "nothing");
}

TEST_F(Web, ThePracticeServerSurvivesMalformedRequests)
{
	const std::string address = server.address("");
	const auto odd = network().connect("127.0.0.1", std::stoi(address.substr(address.rfind(':') + 1)));
	running.frame(0.1);
	odd->send("\r\n\r\nPUT\r\n\r\n");
	EXPECT_EQ(get(server.address("/unknown")), "404 not here");
	EXPECT_TRUE(odd->receive().starts_with("HTTP/1.1 404"));
	// A long text without any line end never completes a request, so the server closes the
	// connection.
	odd->send(std::string(100'000, 'x'));
	running.frame(0.1);
	running.frame(0.1);
	EXPECT_EQ(odd->state(), Connection::State::Closed);
}

TEST_F(Web, RequestsTimeOutAndEndWithTheirOwner)
{
	server.silent = true;
	// Longer than a request may wait for a silent server.
	EXPECT_EQ(get(server.address("/"), 31), "nothing");

	server.silent = false;
	Living owner;
	http().get(
	    server.address("/"), [](bool, int, const std::string&) { FAIL(); }, owner.life());
	// The request is already on its way. Its callback must not run once the owner's life is over.
	owner.endLife();
	running.frame(0.1);
}

TEST_F(Web, OpensWebAddressesOnly)
{
	// "--help" could pass for an option of a command, and "httpx" merely begins like a web
	// address.
	for (const char* address : {"https://example.com/a?b=c&d", "file:///etc/passwd", "--help", "", "httpx://a"}) {
		process().openAddress(address);
	}
	EXPECT_EQ(process().openedAddresses(), std::vector<std::string>{"https://example.com/a?b=c&d"});
}
