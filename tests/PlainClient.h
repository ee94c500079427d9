#pragma once

#include "engine/Amf3.h"
#include "engine/Engine.h"
#include "engine/Network.h"
#include "practice/Messages.h"
#include "practice/Server.h"
#include "vtk/client/Frames.h"
#include "vtk/em/EMAccount.h"
#include "vtk/em/EMError.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// A client that only speaks the protocol. A test can have several of them, also beside the whole game:
//
//	PlainClient guanyu(server);
//	guanyu.signIn("lv40-guanyu");
//	guanyu.ask("sayToWorld", {"hello"});
//
// Each request and listen() run the engine for a moment, and with it everything else in the test.
class PlainClient {
public:
	struct Heard {
		int id;
		std::string_view name;
		engine::Value values; // by name
		engine::Value list;   // in the order of the protocol
	};

	explicit PlainClient(const practice::Server& server)
	    : connection(engine::network().connect(server.address, server.port()))
	{
	}

	// The arguments with which an account enters a server of the list.
	static std::vector<engine::Value> entry(const std::string& account, const std::string& password = "secret",
	                                        int server_id = newestServer)
	{
		return {EMAccount::VELMIC, account, password, "1.0", "device", "1", "960x640", server_id};
	}
	// Enters as a player of this account, whose record it returns. See practice/Accounts.h for special names.
	engine::Value signIn(const std::string& account, int server_id = newestServer)
	{
		const engine::Value reply = ask("loginMethodTwo", entry(account, "secret", server_id));
		EXPECT_EQ(reply["em_error"], EMError::SUCCESS);
		return reply["user"];
	}

	void send(std::string_view request, std::vector<engine::Value> arguments = {})
	{
		sendBytes(Frames::of(
		    engine::Value::list({practice::messageNamed(request).id, engine::Value::list(std::move(arguments))})));
	}
	void sendBytes(std::string_view bytes) { connection->send(bytes); }

	// The reply to a request. Afterwards `heard` has the messages that came before it.
	engine::Value ask(std::string_view request, std::vector<engine::Value> arguments = {})
	{
		const int id = practice::messageNamed(request).id;
		heard.clear();
		send(request, std::move(arguments));
		for (int frames = 0; frames < 5; ++frames) {
			listen();
			const auto reply = std::ranges::find(heard, id, &Heard::id);
			if (reply != heard.end()) {
				const engine::Value values = reply->values;
				heard.erase(reply, heard.end());
				return values;
			}
		}
		ADD_FAILURE() << request << " was not answered";
		return {};
	}

	void listen()
	{
		engine::Engine::current()->frame(0.1);
		arrived.add(connection->receive());
		while (const auto bytes = arrived.next()) {
			const engine::Value message = *engine::readAmf3(*bytes);
			const Message& kind = *practice::messageWithId(message[1].integer());
			engine::Value values;
			for (std::size_t i = 0; i < kind.values.size(); ++i) {
				values.set(kind.values[i], message[2][static_cast<std::int64_t>(i) + 1]);
			}
			heard.push_back({kind.id, kind.name, values, message[2]});
		}
	}

	bool isCut() const { return connection->state() == engine::Connection::State::Closed; }

	std::vector<Heard> heard;

	static constexpr int newestServer = 127;

private:
	std::unique_ptr<engine::Connection> connection;
	Frames arrived;
};
