/*
 * Keeps a fixed table of servers and turns it into the list that the client receives. ServerEntry
 * finds single entries and decides who may enter them, while serverList adds ports and opening
 * times to the whole table. Those times are all counted back from one moment, which NewestServer
 * takes from the server's clock when it is first asked for.
 */
#include "practice/ServerList.h"

#include "practice/Server.h"
#include "vtk/em/EMAccountIdentity.h"

#include <algorithm>
#include <iterator>

using engine::Value;

namespace practice {

namespace {

constexpr int open = ServerEntry::open;
constexpr int closed = ServerEntry::closed;
constexpr int underMaintenance = ServerEntry::underMaintenance;

// The oldest first. Some ids are missing, as after a merger of servers, so an id differs from the place in the list.
constexpr ServerEntry entries[] = {
    {101, "桃园结义", open, 1480},
    {102, "温酒斩将", open, 932},
    {103, "三英战吕", closed, 0},
    {104, "连环妙计", open, 640},
    {105, "煮酒论雄", open, 512},
    {106, "千里单骑", underMaintenance, 0},
    {107, "官渡之战", open, 377},
    {108, "三顾茅庐", open, 289},
    {109, "火烧新野", closed, 0},
    {110, "长坂坡前", open, 205},
    {112, "舌战群儒", open, 156},
    {113, "草船借箭", open, 130},
    {114, "苦肉之计", open, 101},
    {115, "火烧赤壁", open, 100},
    {116, "华容义释", open, 99},
    {118, "割须弃袍", closed, 0},
    {119, "单刀赴会", open, 81},
    {120, "水淹七军", underMaintenance, 0},
    {121, "白衣渡江", open, 64},
    {122, "火烧连营", open, 52},
    {123, "七擒孟获", open, 37},
    {124, "出师北伐", open, 25},
    {125, "空城退敌", underMaintenance, 0},
    {126, "秋风五丈", open, 12},
    {127, "三国归晋", open, 3},
};

constexpr int day = 24 * 60 * 60;

// The newest server has opened one day before anybody plays.
struct NewestServer {
	std::int64_t opened = 0;
	// Runs only if no stored value has been restored, so a date once kept doesn't move with the
	// clock.
	void begin(const Server& server) { opened = server.now() - day; }
};

} // namespace

// A closed server refuses everybody, even accounts on the white list.
bool ServerEntry::isOpenTo(const Account& account) const
{
	return serverStatus == open ||
	       (serverStatus == underMaintenance && account.em_accountIdentity() == EMAccountIdentity::WHITE_LIST);
}

const ServerEntry* ServerEntry::find(int server_id)
{
	const auto found = std::ranges::find(entries, server_id, &ServerEntry::server_id);
	return found == std::end(entries) ? nullptr : found;
}

const ServerEntry& ServerEntry::newest()
{
	// Relies on the order of the table: a new server belongs at the end, also for the dates in
	// serverList.
	return *std::rbegin(entries);
}

Value serverList(const Server& server)
{
	Value list = Value::list();
	for (const ServerEntry& entry : entries) {
		// Counts from 1, as the list doesn't contain this entry yet.
		const int index = static_cast<int>(list.size()) + 1;
		const bool isNewest = index == std::ssize(entries);
		const auto elsewhere = server.elsewhere.find(entry.server_id);
		// With 25 entries, the last one gets the stored moment itself and the first one a time 24
		// * 14 = 336 days earlier.
		list.append(Value::record({
		    {"server_id", entry.server_id},
		    {"server_index", index},
		    {"name", entry.name},
		    {"ip", server.address},
		    {"port", elsewhere == server.elsewhere.end() ? server.port() : elsewhere->second},
		    {"serverStatus", entry.serverStatus},
		    {"usercount", entry.usercount},
		    {"is_newest", isNewest ? 1 : 0},
		    {"serverVersion", "1.0"},
		    // The others opened two weeks apart.
		    {"createTime", server.of<NewestServer>().opened - (std::ssize(entries) - index) * 14 * day},
		}));
	}
	return list;
}

} // namespace practice
