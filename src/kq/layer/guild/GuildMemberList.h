#pragma once

#include "kq/component/list/ScrollViewAsync.h"
#include "kq/layer/PopUp.h"
#include "vtk/vo/GuildMemberVO.h"

#include <string>
#include <vector>

// The members of the guild in the order of their posts, each with the button for what the player can do with him: a
// governor expels members, the president opens GuildAllocateBox or hands over the guild.
class GuildMemberList : public PopUp {
public:
	enum Purpose { Manage, Transfer };
	explicit GuildMemberList(int purpose);

	// Nobody can leave a guild or be expelled during the war for the city king.
	static bool isFrozen();

private:
	bool canActOn(const GuildMemberVO& member) const;
	void act(const GuildMemberVO& member);

	void show();
	void fillRow(engine::Widget& row, int place);
	void expel(const GuildMemberVO& member);
	void transfer(const GuildMemberVO& member);
	void manage(const GuildMemberVO& member);
	// Sends the request if the player agrees.
	void confirm(const std::string& question, const Request& request);

	const int purpose;
	const bool isPresident;
	std::vector<GuildMemberVO> members;
	ListViewAsync rows;
};
