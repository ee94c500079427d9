/*
 * Looks up servers in the list of the current login and tells how to show them and whether an
 * account may enter. The servers are plain engine values, and an empty one stands for no server:
 * remembered and byDefault may return it, and remember and conditionOf accept it. Only the id of
 * the chosen server is remembered, and its other details are looked up in the list each time.
 */
#include "kq/model/GameServers.h"

#include "kq/model/hub/Colors.h"
#include "kq/model/hub/CurrentLogin.h"
#include "kq/model/hub/RememberedLogin.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Text.h"
#include "engine/Widget.h"

#include <cstdlib>

using engine::Value;

Value GameServers::remembered()
{
	// The id is stored as text but listed as a number, so it is converted before the comparison.
	// An empty text becomes 0.
	const Value id = std::atoi(RememberedLogin::getLoginInfo().serverId.c_str());
	for (const Value& server : CurrentLogin::getInstance().ServiceInfos.items()) {
		if (server["server_id"] == id) {
			return server;
		}
	}
	return {};
}

Value GameServers::byDefault()
{
	Value last;
	for (const Value& server : CurrentLogin::getInstance().ServiceInfos.items()) {
		if (server["serverStatus"] == SERVER_NORMAL) {
			// The search doesn't stop at the first match: of servers 1, 2 and 3, where only 3 is
			// not in normal service, it picks 2.
			last = server;
		}
	}
	return last;
}

void GameServers::remember(const Value& server)
{
	// With an empty value the earlier choice stays.
	if (server) {
		RememberedLogin::setLoginInfo({}, {}, engine::numberText(server["server_id"].number()));
	}
}

std::string GameServers::nameOf(const Value& server, const char* separator)
{
	return engine::numberText(server["server_index"].number()) + LocaleGlobal::SEVICEQU + separator +
	       server["name"].text();
}

bool GameServers::isNewest(const Value& server)
{
	return server["is_newest"] == 1;
}

void GameServers::Condition::showOn(engine::Widget& label) const
{
	label.setText(text);
	label.setTextColor(color);
}

GameServers::Condition GameServers::conditionOf(const Value& server, bool tellsNewest)
{
	if (!server) {
		return {"----", Colors::ColorWhite};
	}
	switch (server["serverStatus"].integer()) {
	case SERVER_NORMAL:
		// Being full goes before being new: at LOGINUSERCOUNT users or more even the newest server
		// is shown in red.
		if (server["usercount"].number() >= PubDesignGlobal::LOGINUSERCOUNT) {
			return {LocaleGlobal::FULL, Colors::ColorRed};
		}
		return {tellsNewest && isNewest(server) ? LocaleGlobal::HOT : LocaleGlobal::LOW, Colors::ColorGreen};
	case SERVER_REPAIR: return {LocaleGlobal::MAINTENANCE, Colors::ColorGrey};
	default: return {LocaleGlobal::SERVERCLOSE, Colors::ColorGrey};
	}
}

// Returns null if the account may enter, and otherwise the text that says why not. The number of
// users plays no part, so a server shown as full refuses nobody here.
const char* GameServers::refusalOf(const Value& server, int account_type)
{
	switch (server["serverStatus"].integer()) {
	case SERVER_NORMAL: return account_type == ACCOUNT_BLACK ? LocaleGlobal::AccountBlack : nullptr;
	// During maintenance only accounts of the type ACCOUNT_WHITE get in.
	case SERVER_REPAIR: return account_type == ACCOUNT_WHITE ? nullptr : LocaleGlobal::ServerRepair;
	default: return LocaleGlobal::ServerClosed;
	}
}
