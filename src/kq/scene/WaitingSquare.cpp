#include "kq/component/frame/Windows.h"
#include "kq/interact/InteractGuildBattle.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/war/WarLobby.h"
#include "kq/model/HandlerCache.h"
#include "kq/model/SoundManager.h"
#include "kq/model/hub/SharedValues.h"
#include "kq/scene/BackKey.h"
#include "kq/scene/Citizens.h"
#include "kq/scene/Scene.h"
#include "vtk/vo/MainSceneUserVO.h"

#include "host/City.h"

#include <algorithm>
#include <deque>
#include <vector>

using engine::Value;

namespace {

// Where the players of a guild war wait for its beginning and for their next fight. The player's lord walks among some
// of the others. Everybody else stands in line until one of these leaves.
class WaitingSquare : public Scene {
public:
	WaitingSquare(const GuildWar& war, const Value& record);

private:
	void onEnter() override;
	void addLobby();
	void update(const Value& newRecord);

	void loadOthers();
	void showOthers(const Value& users);
	void welcome(const Value& user);
	void show(const Value& user);
	void remove(const Value& user_id);

	const GuildWar& war;
	Value record;
	const std::shared_ptr<City> square;
	std::shared_ptr<WarLobby> lobby;
	std::vector<Value> inSceneUsers; // ids
	std::deque<Value> usersToInsert; // records (MainSceneUserVO)
};

constexpr std::size_t mostShown = 20;

WaitingSquare::WaitingSquare(const GuildWar& war, const Value& record)
    : war(war), record(record), square(engine::make<City>("muster"))
{
	addChild(square);
	// The war doesn't begin on a screen of the city, so none is opened when the player comes back.
	SharedValues::getInstance().BeforeFightViewType = 0;
	Utils::addBackListener(*this);
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { citizens::dressPlayer(*square); });

	using Battle = InteractGuildBattle;
	Battle& battle = Battle::getInstance();
	listen(battle, war.push, [this](const Event& push) { update(push[this->war.record]); });
	// The player may have to enter again, and then others have come and gone in the meantime.
	listen(battle, war.enter().reply, [this](const Event& reply) {
		if (const Value& newRecord = reply[this->war.record]) {
			update(newRecord);
			loadOthers();
		}
	});
	listen(battle, Battle::GUILDBATTLE_LOADPRESCENEUSERSRESPONSE,
	       [this](const Event& reply) { showOthers(reply["user"]); });
	listen(battle, Battle::GUILDBATTLE_PUSHNOTIFYUSERENTERINPRESCENE,
	       [this](const Event& push) { welcome(push["user"]); });
	listen(battle, Battle::GUILDBATTLE_PUSHNOTIFYUSERREMOVEINPRESCENE,
	       [this](const Event& push) { remove(push["userId"]); });
	// With the connection, the server has forgotten that the player is here.
	HandlerCache::getInstance().add([this] { ask(this->war.enter(), this->war.reentry()); }, life());

	load({[this] { citizens::addPlayer(*square); }, [this] { addLobby(); }, [this] { loadOthers(); }});
}

void WaitingSquare::onEnter()
{
	SoundManager::getInstance().playMusic("square");
}

void WaitingSquare::addLobby()
{
	const engine::NodePtr screen = createScreen(war.lobby, record);
	lobby = std::dynamic_pointer_cast<WarLobby>(screen);
	addChild(screen);
	constexpr int belowPanels = 466;
	addChild(createScreen("NoticeShow", belowPanels), windows::Banner);
}

// While the square is built, the latest record waits for the lobby.
void WaitingSquare::update(const Value& newRecord)
{
	record = newRecord;
	if (lobby) {
		lobby->update(record);
	}
}

void WaitingSquare::loadOthers()
{
	for (const Value& user_id : inSceneUsers) {
		square->removeOtherRole(user_id.toInt());
	}
	inSceneUsers.clear();
	usersToInsert.clear();
	InteractGuildBattle::getInstance().loadPreSceneUsers(war.em_gameSceneType).send();
}

void WaitingSquare::showOthers(const Value& users)
{
	for (std::size_t count = 0; const Value& user : users.items()) {
		if (++count <= mostShown) {
			show(user);
		} else {
			usersToInsert.push_back(user);
		}
	}
}

void WaitingSquare::welcome(const Value& user)
{
	if (inSceneUsers.size() < mostShown) {
		show(user);
	} else {
		usersToInsert.push_back(user);
	}
}

void WaitingSquare::show(const Value& user)
{
	const Value& user_id = user["user_id"];
	if (std::ranges::find(inSceneUsers, user_id) == inSceneUsers.end()) {
		inSceneUsers.push_back(user_id);
		citizens::addOther(*square, MainSceneUserVO(user));
	}
}

void WaitingSquare::remove(const Value& user_id)
{
	square->removeOtherRole(user_id.toInt());
	std::erase(inSceneUsers, user_id);
	std::erase_if(usersToInsert, [&](const Value& user) { return user["user_id"] == user_id; });
	if (inSceneUsers.size() < mostShown && !usersToInsert.empty()) {
		const Value next = usersToInsert.front();
		usersToInsert.pop_front();
		show(next);
	}
}

class SceneGuildPrepare : public WaitingSquare {
public:
	explicit SceneGuildPrepare(const Value& basicInfo) : WaitingSquare(capitalSiege, basicInfo) {}
};

class SceneCityKingPrepare : public WaitingSquare {
public:
	explicit SceneCityKingPrepare(const Value& strivePreSceneInfo) : WaitingSquare(cityKingWar, strivePreSceneInfo) {}
};

} // namespace

static const ScreenEntry<SceneGuildPrepare, Value> siege("SceneGuildPrepare", Value::record());
static const ScreenEntry<SceneCityKingPrepare, Value> king("SceneCityKingPrepare", Value::record());
