/*
 * Plays the game at random against the practice server and looks for mistakes. nextStep puts the
 * next step into words and perform carries it out, so written steps can be played again.
 * Meanwhile, hooks on the server watch payments and refusals. begin has to run before other steps,
 * since it sets the account and signs in the ally whom some of them use; finish leads the player
 * home and compares the records. find keeps the first mistake only, and none after the server has
 * lied.
 */
#include "tests/random/RandomPlayer.h"

#include "kq/Start.h"
#include "kq/component/dialog/WaitingBar.h"
#include "kq/interact/InteractInfo.h"
#include "kq/layer/Screens.h"
#include "kq/layer/siege/Siege.h"
#include "kq/model/HandlerCache.h"
#include "practice/Guilds.h"
#include "practice/Player.h"
#include "practice/answers/Activities.h"
#include "practice/answers/Melee.h"
#include "practice/answers/Merchants.h"
#include "tests/random/Lies.h"
#include "vtk/client/Message.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMGuildMemberJob.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/locale/Refusal.h"

#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/EditBox.h"
#include "engine/Input.h"
#include "engine/Network.h"
#include "engine/Process.h"
#include "engine/Text.h"

#include <algorithm>
#include <cstdio>
#include <ranges>
#include <regex>

namespace {

constexpr double shortestFrame = 0.05;
constexpr double latency = 0.1;
// These change with whom and on which server the client plays.
constexpr std::string_view beforeTheGame[] = {"LoginLayer", "RegisterLayer", "RoleName", "ServicesLayer",
                                              "SwitchAccountLayer"};
// Each tap pays for these, even if the answer to the one before is still on its way.
constexpr std::string_view boughtByEachTap[] = {"buyGuildPromote", "contributeGuildFee"};
// When one of these is refused, the player has to leave his fight, as with the results that practice/Judge.h checks.
constexpr std::string_view decisive[] = {"fightRevival", "finishMeleeAllRounds"};
// In seconds, and longer than the latency, so a reply can normally arrive before the next step.
// Only the quick tap doesn't wait.
constexpr double afterTap = 0.5;
constexpr const char* allyName = "lv60-guanyu";

// Returns everything after the words, not just one word, or nothing if they are missing. Empty
// words give the whole text. The result is a view into the text and must not outlive it.
std::string_view wordAfter(std::string_view text, std::string_view words)
{
	const std::size_t at = text.find(words);
	return at == std::string_view::npos ? "" : text.substr(at + words.size());
}

// Without the number of the control: the cells of a list are all of one kind.
std::string kindOf(const std::string& target)
{
	// For example, "Btn 3 on Screen" becomes "Btn on Screen", so trying one cell counts for all of
	// them.
	static const std::regex number(" \\d+ on ");
	return std::regex_replace(target, number, " on ");
}

// Stops at the first character that isn't part of a number, and gives 0 if there is none. In "853
// x 640", empty words lead to 853 and " x " leads to 640.
double numberAfter(std::string_view text, std::string_view words)
{
	return std::atof(std::string(wordAfter(text, words)).c_str());
}

// The result code of a reply, whose values come in the order of the protocol.
int codeOf(const Message& message, const engine::Value& values)
{
	engine::Value reply;
	// The names count from 0 and the list of values from 1, hence the shift by one.
	for (std::size_t i = 0; i < message.values.size(); ++i) {
		reply.set(message.values[i], values[static_cast<std::int64_t>(i) + 1]);
	}
	return resultCode(reply);
}

// The registered screen that a control belongs to, or else the outermost node with a name below the scene.
std::string screenOf(const engine::Node& control)
{
	std::string screen;
	for (const engine::Node* node = &control; node; node = node->parent()) {
		if (screens::isRegistered(node->name) && (screen.empty() || node->parent())) {
			return node->name;
		}
		screen = node->name.empty() ? screen : node->name;
	}
	return screen;
}

// Whether a finger at this point reaches the node.
bool isReachable(const engine::Node& node, engine::Point point)
{
	const engine::Size window = engine::director().windowSize();
	// Both conditions are needed: a list can have cells outside the window, and a control inside
	// it can lie under another one.
	return engine::Rect{0, 0, window.width, window.height}.contains(point) && engine::input().nodeAt(point) == &node;
}

// Goes through the nodes that take touches, the topmost first.
void eachTouchable(engine::Node& node, const std::function<void(engine::Node&)>& call)
{
	if (!node.isVisible()) {
		return;
	}
	// What is drawn last lies on top, so the children are visited backwards, and the node itself
	// comes after them.
	for (engine::Node* const child : std::views::reverse(node.drawOrder())) {
		eachTouchable(*child, call);
	}
	if (node.takesTouches()) {
		call(node);
	}
}

} // namespace

RandomPlayer::RandomPlayer()
{
	constexpr double noon = 20000 * 86400.0 + 12 * 3600;
	// The same steps must have the same results on any day.
	engine::deviceClock().setZone(0);
	engine::deviceClock().set(noon);
	// The server's chances repeat with a fixed seed, as the clock does above.
	server.dice.seed(1);
	// Enough for a war between guilds.
	server.neighbours = 60;
	server.of<practice::Calendar>().isFollowed = true;
	watchPayments();
	// letServerLie puts its own function in the place of this hook, so refusals aren't watched any
	// more from then on.
	watchRefusals();
}

void RandomPlayer::begin(std::string_view name, double width, double height)
{
	account = name;
	engine::director().setFrameSize(engine::Size{width, height});
	play(account);
	practice::Player& player = server.player(account);
	// These are there only at times.
	practice::beginMelee(player.world);
	practice::sendMerchant(player);
	// The next cities of the siege can be taken, too.
	player.gcldDailyData.hp = static_cast<int>(SiegeHp::ofPlayer().maximum);
	ally.signIn(allyName);
	practice::Player& friendly = server.player(allyName);
	if (account.ends_with("-member")) {
		enterGuild(player, player.world.of<practice::Guilds>().all.front());
	}
	if (practice::Guild* const guild = guildOf(player)) {
		// The ally is put into the same guild as the player, with a rank of her own, so that her
		// requests there can affect him.
		enterGuild(friendly, *guild, EMGuildMemberJob::governor);
	}
	player.membership.joinedAt = friendly.membership.joinedAt = 0; // New members can't take part in wars.
	wait(1);
	// Replies take as long as with a distant server, so that a second tap can come before them.
	engine::network().setDelay(latency);
}

std::vector<RandomPlayer::Target> RandomPlayer::targets()
{
	std::vector<Target> all;
	std::map<std::string, int> sameName;
	const auto add = [&](engine::Node& node) {
		const engine::Rect area = node.worldBounds();
		// Tries the middle first and then four points nearer to the corners, because a control may
		// be partly covered. The first point that can be reached is kept, and a control without
		// one is left out.
		for (const engine::Point part : {engine::Point{0.5, 0.5}, {0.2, 0.2}, {0.8, 0.8}, {0.2, 0.8}, {0.8, 0.2}}) {
			const engine::Point point{area.x + part.x * area.width, area.y + part.y * area.height};
			if (!isReachable(node, point)) {
				continue;
			}
			const std::string screen = screenOf(node);
			const std::string name = node.name.empty() ? "something" : node.name;
			// The second control of a name on a screen becomes "Btn 2 on Screen", the first one
			// has no number. So a written step means one certain control, as long as the order on
			// the screen is the same.
			const int number = ++sameName[name + " on " + screen];
			all.push_back({name + (number > 1 ? " " + std::to_string(number) : "") + " on " + screen, screen, point});
			return;
		}
	};
	for (engine::Node* const root : engine::director().touchOrder()) {
		eachTouchable(*root, add);
	}
	return all;
}

const RandomPlayer::Target* RandomPlayer::choose(const std::vector<Target>& all)
{
	std::vector<double> sums;
	double sum = 0;
	for (const Target& target : all) {
		// The weight falls with the square of the tries: a new kind of control has 1, one tried
		// three times 1 / 16. With these two, the sums are 1 and 1.0625, and a draw below 1 takes
		// the new one.
		const double known = 1 + tries[kindOf(target.name)];
		sums.push_back(sum += 1 / (known * known));
	}
	const auto chosen = std::ranges::upper_bound(sums, random.real() * sum) - sums.begin();
	// For an empty list there is nothing to find, and the result is null.
	return chosen < std::ssize(all) ? &all[static_cast<std::size_t>(chosen)] : nullptr;
}

// Prefers what looks like a way out, the topmost first.
const RandomPlayer::Target* RandomPlayer::chooseExit(const std::vector<Target>& all)
{
	static const std::regex wayOut("(T_Btn|Btn|Button|btn)_?\\w*([Bb]ack|[Cc]lose|Cancel|Quit|Sure|Commit|Exit).*");
	const Target* best = nullptr;
	int fewest = 0;
	for (const Target& target : all) {
		// Each earlier use costs 3 and a name that doesn't look like an exit costs 10. An exit
		// used four times without success thus has 12 and falls behind an unused ordinary control.
		// Among equals, the first and therefore topmost one stays.
		const int doubt = exits[target.name] * 3 + (std::regex_match(target.name, wayOut) ? 0 : 10);
		if (!best || doubt < fewest) {
			best = &target;
			fewest = doubt;
		}
	}
	if (best) {
		++exits[best->name];
	}
	return best;
}

bool RandomPlayer::isHome(const std::vector<Target>& all)
{
	// all_of is true for an empty list, so a screen without controls has to be ruled out first.
	return isInCity() && !all.empty() && std::ranges::all_of(all, [](const Target& target) {
		       return target.screen == "SceneMain" || target.screen == "MainUILayer";
	       });
}

// Cases with one sensible answer come first: a text field with the focus, the login and the
// loading screen. After them chance decides between going on with a fight, a lie if they are
// allowed, an event in one of five cases, and a gesture on a control.
std::string RandomPlayer::nextStep()
{
	if (dynamic_cast<engine::EditBox*>(engine::input().focus())) {
		return "type " +
		       anyOf<std::string>({"刘备", "1", "0", "99999999999", "-1", "<font>", "consectetur adipiscing elit"});
	}
	if (exists("SceneLogin")) {
		return "sign in";
	}
	if (exists("LoadingUIQuick")) {
		return "wait 3";
	}
	if (isFighting() && isLikely(0.5)) {
		return "fight on";
	}
	const std::vector<Target> all = targets();
	if (meetsLies && isLikely(0.3)) {
		// The number seeds the lies, so the written step is enough to tell the same ones again.
		return "let the server lie with " + std::to_string(random.whole(1, 1'000'000));
	}
	if (!isLikely(0.8)) {
		return nextEvent();
	}
	if (all.empty()) {
		return "touch the window";
	}
	const Target* target = choose(all);
	constexpr int wellKnown = 4;
	// Once a kind of control has been tried four times, the player looks for the way out in half
	// of the cases instead of 15 percent, so he doesn't stay for long where nothing is new.
	if (isLikely(tries[kindOf(target->name)] < wellKnown ? 0.15 : 0.5)) {
		target = chooseExit(all);
	}
	++tries[kindOf(target->name)];
	// Repeated entries have a larger share: six of ten gestures are plain taps.
	return anyOf<std::string>({"tap", "tap", "tap", "tap", "tap", "tap", "tap twice", "quickly tap", "hold",
	                           "drag " + anyOf<std::string>({"up", "down", "left", "right"})}) +
	       " " + target->name;
}

std::string RandomPlayer::nextEvent()
{
	// All these texts are made up before one is chosen at the end, so each call also uses up
	// random numbers for the others. A change to any of the lists therefore changes the whole run
	// that follows.
	const std::string time = "wait " + anyOf<std::string>({"0.1", "1", "3", "10", "60"});
	const std::string trouble =
	    anyOf<std::string>({"break the connection after " + std::to_string(random.whole(0, 400)) + " bytes",
	                        "let the server be silent for 5 seconds", "let the server refuse the next request"});
	const std::string code = "enter the code " + anyOf<std::string>({"begin", "begin", "begin", "end"}) + " " +
	                         anyOf<std::string>({"ACTIVITY_MELEE", "ACTIVITY_BATTLE_CHANGAN", "ACTIVITY_BATTLE_STRIVE",
	                                             "SUPER_MYSTERY_SHOP"}) +
	                         anyOf<std::string>({"", " 1"});
	const std::string other =
	    anyOf<std::string>({code, "sleep until " + anyOf<std::string>({"0", "5", "12", "20", "21"}) + ":00",
	                        "change the window to " + anyOf<std::string>({"853 x 640", "1136 x 640", "1422 x 640"}),
	                        "press the back key"});
	// The example arguments suit lords who have something of everything.
	const std::string screen = account.ends_with("-busy") ? "open " + anyScreen() : time;
	// Waiting stands here twice, and a third time in place of the screen for accounts that aren't
	// busy ones, so it makes up a third or a half of the events.
	return anyOf<std::string>({time, time, trouble, screen, other, anyRequest()});
}

std::string RandomPlayer::anyRequest()
{
	// The player's own id stands twice among the arguments below, so the ally's requests often
	// concern him and not somebody unknown.
	const std::string own = std::to_string(server.player(account).id);
	const Message* request = nullptr;
	// Pushes go from the server to the client and can't be asked for, so they are drawn again.
	while (!request || request->isPush()) {
		request = &anyOf(Message::all());
	}
	std::string step = "let guanyu ask for " + std::string(request->family) + "." + std::string(request->name);
	for (std::size_t argument = 0; argument < request->arguments.size(); ++argument) {
		step += " " + anyOf<std::string>({"0", "1", "2", "3", own, own, "刘备", "-1", "2147483647", "-2147483648"});
	}
	return step;
}

std::string RandomPlayer::anyScreen()
{
	std::vector<std::string> names;
	for (const screens::Registered& screen : screens::all()) {
		if (!screen.name.starts_with("Scene") &&
		    std::ranges::find(beforeTheGame, screen.name) == std::end(beforeTheGame)) {
			names.push_back(screen.name);
		}
	}
	// Sorted, so that the same draw leads to the same screen in whatever order the screens were
	// registered.
	std::ranges::sort(names);
	return anyOf(names);
}

// Finds the act by the first words of the step and gives it the rest. onStep hears of the step
// beforehand, so it is known even if the act never returns. Each act is followed by a look for
// mistakes, and a step that no words fit is a mistake itself.
void RandomPlayer::perform(const std::string& step)
{
	using Act = std::function<void(std::string_view rest)>;
	// The act runs after this function has returned, so it keeps copies of the touches and the
	// seconds.
	const auto gesture = [this](const std::function<void(engine::Point)>& touches, double seconds) {
		return [=, this](std::string_view target) {
			touch(std::string(target), touches);
			pass(seconds);
		};
	};
	const auto tap = [this](engine::Point point) { tapAt(point); };
	const auto swipe = [this, gesture](double x, double y) {
		return gesture([=, this](engine::Point point) { drag(point, {x, y}); }, afterTap);
	};
	// Longer beginnings stand before shorter ones.
	const std::pair<std::string_view, Act> acts[] = {
	    {"play as ",
	     [this](std::string_view rest) {
		     // The form is "play as NAME in 1136 x 640", and the name ends at the first space.
		     begin(rest.substr(0, rest.find(' ')), numberAfter(rest, " in "), numberAfter(rest, " x "));
	     }},
	    {"tap twice ", gesture([this](engine::Point point) { tapTwice(point); }, afterTap)},
	    {"tap ", gesture(tap, afterTap)},
	    {"quickly tap ", gesture([this](engine::Point point) { tapAtOnce(point); }, 0)},
	    {"hold ", gesture([this](engine::Point point) { drag(point, {}); }, afterTap)},
	    {"drag up ", swipe(0, 200)},
	    {"drag down ", swipe(0, -200)},
	    {"drag left ", swipe(-200, 0)},
	    {"drag right ", swipe(200, 0)},
	    // Some screens end with a touch anywhere.
	    {"touch the window",
	     [this](std::string_view) {
		     const engine::Size window = engine::director().windowSize();
		     // This tap doesn't go through touch, which counts the others. Without a number of its
		     // own, a payment would be added to the tap before.
		     ++taps;
		     tapAt({window.width / 2, window.height / 2});
		     pass(3);
	     }},
	    {"fight on", [this](std::string_view) { fightOn(); }},
	    {"type ",
	     [this](std::string_view text) {
		     engine::input().type(text);
		     // As long as the field has the focus, nextStep would only go on typing.
		     engine::input().setFocus(nullptr);
		     frames();
	     }},
	    {"open ", [this](std::string_view screen) { openExample(std::string(screen)); }},
	    {"wait ", [this](std::string_view rest) { pass(numberAfter(rest, "")); }},
	    {"sleep until ", [this](std::string_view rest) { sleepUntil(static_cast<int>(numberAfter(rest, ""))); }},
	    {"enter the code ",
	     [](std::string_view code) { InteractInfo::getInstance().enterCouponCode(std::string(code)).send(); }},
	    {"break the connection after ",
	     [this](std::string_view rest) { server.disconnectClients(static_cast<std::size_t>(numberAfter(rest, ""))); }},
	    {"let guanyu ask for ", [this](std::string_view request) { askAsAlly(request); }},
	    {"let the server be silent for ",
	     [this](std::string_view rest) {
		     server.setSilent(true);
		     pass(numberAfter(rest, ""));
		     server.setSilent(false);
	     }},
	    {"let the server lie with ",
	     [this](std::string_view seed) { letServerLie(static_cast<int>(numberAfter(seed, ""))); }},
	    {"let the server refuse the next request", [this](std::string_view) { server.refuseNext(EMError::FAILED); }},
	    {"change the window to ",
	     [this](std::string_view rest) {
		     engine::director().setFrameSize(engine::Size{numberAfter(rest, ""), numberAfter(rest, " x ")});
		     frames();
	     }},
	    {"press the back key", [this](std::string_view) { pressBack(); }},
	    {"sign in", [this](std::string_view) { goOn(account); }},
	};
	if (onStep) {
		onStep(step);
	}
	for (const auto& [words, act] : acts) {
		if (step.starts_with(words)) {
			act(std::string_view(step).substr(words.size()));
			return lookForMistakes();
		}
	}
	find("unknown step: " + step);
}

void RandomPlayer::remember(const std::vector<std::string>& steps)
{
	// "tap twice" has to stand before "tap", or else "twice" would become part of the control's
	// name.
	static const std::regex gesture("(tap twice|tap|quickly tap|hold|drag [a-z]+) (.+)");
	for (const std::string& step : steps) {
		if (std::smatch found; std::regex_match(step, found, gesture)) {
			// Counts the controls of earlier steps as tried, so that choose turns to those they
			// left out.
			++tries[kindOf(found[2])];
		}
	}
}

void RandomPlayer::touch(const std::string& name, const std::function<void(engine::Point)>& gesture)
{
	const std::vector<Target> all = targets();
	// Searches by name among what can be touched now. If the control is gone, the step does
	// nothing, and a written list of steps can go on.
	const auto target = std::ranges::find(all, name, &Target::name);
	if (target != all.end()) {
		// The dialog about a lost connection only leads to the old request again. What is paid
		// then still belongs to the tap before, which is how watchPayments notices a second
		// payment.
		taps += question() == LocaleGlobal::ConnectFail ? 0 : 1;
		tapsBlindly = false;
		gesture(target->point);
	}
}

// Nobody can have read a dialog that the first tap has opened, so the second one must not buy anything there.
void RandomPlayer::tapTwice(engine::Point point)
{
	// Taken before the first tap, so that anything which enters the scene because of it has a
	// higher frame number.
	const std::uint64_t before = engine::frameNumber();
	tapAt(point);
	frames(4);
	const engine::Node* const second = engine::input().nodeAt(point);
	// The second tap is blind if the control under the finger has appeared since the first one.
	// While the waiting bar is up, it isn't regarded as such.
	tapsBlindly = second && second->enteredInFrame() > before && !WaitingBar::isUp();
	tapAtOnce(point);
}

// Moves in six parts with a frame of 0.1 seconds before each. Without a distance, the finger rests
// in place for 0.6 seconds, which is how "hold" works.
void RandomPlayer::drag(engine::Point from, engine::Point distance)
{
	constexpr int parts = 6;
	engine::input().touch(engine::TouchPhase::Began, from);
	for (int part = 1; part <= parts; ++part) {
		running.frame(shortestFrame * 2);
		// 1.0 comes first because part / parts alone is a division of whole numbers and would be 0
		// up to the last part.
		engine::input().touch(engine::TouchPhase::Moved, from + distance * (1.0 * part / parts));
	}
	engine::input().touch(engine::TouchPhase::Ended, from + distance);
	frames();
}

bool RandomPlayer::isFighting()
{
	return exists("T_Btn_Skill") && shown("T_Btn_Skill");
}

// Lets the lord fight by himself, if he can, until the fight is over or takes too long.
void RandomPlayer::fightOn()
{
	constexpr int longest = 240;
	constexpr int part = 5;
	if (exists("T_Check_Auto") && shown("T_Check_Auto") && !control("T_Check_Auto").isSelected()) {
		tap("T_Check_Auto");
	}
	// Looks every 5 seconds whether the fight is over. After 240 seconds it gives up without
	// ending the fight, and a later step may go on with it.
	for (int seconds = 0; seconds < longest && isFighting(); seconds += part) {
		pass(part);
	}
}

void RandomPlayer::openExample(const std::string& name)
{
	const auto screen = std::ranges::find(screens::all(), name, &screens::Registered::name);
	// The examples need the city around them. Elsewhere, or with an unknown name, the step does
	// nothing.
	if (screen != screens::all().end() && isInCity()) {
		const engine::NodePtr opened = screen->make(screen->example());
		// screenOf recognizes a screen by its registered name, so targets on this one are reported
		// under it.
		opened->name = name;
		++taps;
		open(opened);
		openedByName.push_back(opened);
		pass(afterTap);
	}
}

// The program doesn't run meanwhile, as on a phone in a pocket.
void RandomPlayer::sleepUntil(int hour)
{
	constexpr int minute = 60;
	engine::Clock& clock = engine::deviceClock();
	// The extra minute keeps the clock from going back. At 11:59:59, noon would otherwise still be
	// ahead, and two seconds before it is already past; with the minute added it is 12:00, and the
	// sleep lasts until noon of the next day.
	engine::Calendar time = clock.calendar(clock.now() + minute);
	time.day += hour <= time.hour ? 1 : 0;
	time.hour = hour;
	time.minute = time.second = 0;
	// Wakes up two seconds early, so that the four seconds below run across the full hour.
	clock.set(static_cast<double>(clock.seconds(time)) - 2);
	pass(4);
}

void RandomPlayer::askAsAlly(std::string_view request)
{
	// Breaking the connections can cut off the ally as well, so she signs in again before she
	// asks.
	if (ally.isCut()) {
		ally = PlainClient(server);
		ally.send("loginMethodTwo", PlainClient::entry(allyName));
	}
	const std::vector<std::string> words = engine::split(request, ' ');
	std::vector<engine::Value> arguments;
	for (const std::string& word : std::span(words).subspan(1)) {
		const int number = std::atoi(word.c_str());
		// atoi gives 0 for a word that isn't a number, so a real 0 has to be told apart by its
		// text. Other words are sent as text.
		arguments.push_back(number != 0 || word == "0" ? engine::Value(number) : engine::Value(word));
	}
	// Noted before it is sent, because watchPayments looks it up when the server answers, to keep
	// the ally's requests apart from the player's.
	requestsOfAlly.insert(std::string(practice::messageNamed(words.front()).name) +
	                      engine::describe(engine::Value::list(arguments)));
	ally.send(words.front(), std::move(arguments));
	pass(afterTap);
	ally.listen();
}

// The next messages contain lies.
void RandomPlayer::letServerLie(int seed)
{
	constexpr int most = 5;
	engine::Random dice;
	dice.seed(static_cast<std::uint64_t>(seed));
	wasLiedTo = true;
	// The function owns copies of the dice and of the number left, so it goes on from message to
	// message. It changes one to five messages to the player and leaves those to the ally alone.
	server.onSend = [this, dice, left = dice.whole(1, most)](const practice::Session& receiver,
	                                                         engine::Value& message) mutable {
		if (left > 0 && receiver.player && receiver.player->account == account) {
			--left;
			// Only the values are changed. The id stays true, so the message still reaches its
			// handler.
			message = engine::Value::list({message[1], withLies(message[2], dice)});
		}
	};
}

void RandomPlayer::finish()
{
	if (wasLiedTo) {
		server.onSend = nullptr;
		// Ending the lies isn't enough, since the client still holds false values, so its
		// connection is cut as well.
		perform("break the connection after 0 bytes");
	}
	constexpr int mostTaps = 60;
	// The counts from playing would make good exits look doubtful, so the way home starts without
	// them.
	exits.clear();
	// Some of these are pages, whose way out is on the screen around them.
	for (const std::weak_ptr<engine::Node>& each : openedByName) {
		if (const engine::NodePtr screen = each.lock()) {
			screen->removeFromParent();
		}
	}
	std::vector<Target> all = targets();
	// Ends at home, with the first mistake, when the program has ended, or after 60 steps. The
	// targets are read again after each step, because every step may change the screen.
	for (int tap = 0; tap < mostTaps && !isHome(all) && finding.empty() && !engine::process().ended(); ++tap) {
		const Target* const exit = chooseExit(all);
		perform(exists("SceneLogin")       ? "sign in"
		        : exists("LoadingUIQuick") ? "wait 3"
		        : exit                     ? "tap " + exit->name
		                                   : "touch the window");
		all = targets();
	}
	if (engine::process().ended() || !finding.empty()) {
		return;
	}
	if (!isHome(all)) {
		// Written directly and not through find, so that being stuck counts even after the server
		// has lied.
		finding = "no way out of " + (all.empty() ? "a screen without controls" : all.front().screen);
		return;
	}
	// The records differ while a request is under way.
	constexpr int longestWait = 40;
	int seconds = 0;
	// Waits at least one second and at most 40, until no bar is shown and no request is open any
	// more.
	do {
		pass(1);
	} while ((WaitingBar::isUp() || !HandlerCache::getInstance().isEmpty()) && ++seconds < longestWait);
	for (const std::string& difference : recordDifferences()) {
		find(difference);
	}
}

void RandomPlayer::find(const std::string& fault)
{
	// Later mistakes may just follow from the first one, so they don't replace it. After a lie,
	// odd behaviour proves nothing.
	if (finding.empty() && !wasLiedTo) {
		finding = fault;
	}
}

void RandomPlayer::lookForMistakes()
{
	for (const std::string& mistake : takeMistakes()) {
		find(mistake);
	}
}

// Screens may offer what isn't possible any more. But nobody deserves to lose the result of a fight, or to be told that
// his data is wrong.
void RandomPlayer::watchRefusals()
{
	server.onSend = [this](const practice::Session& receiver, const engine::Value& sent) {
		const practice::Player* const player = receiver.player;
		const Message& message = *practice::messageWithId(sent[1].integer());
		// Pushes carry no result, and refusals to the ally are expected, as she asks for anything
		// at all.
		if (message.isPush() || !player || player->account != account) {
			return;
		}
		const bool decidesFight =
		    message.name == player->fight.key.report || std::ranges::find(decisive, message.name) != std::end(decisive);
		// The step that orders a refusal uses FAILED, so this code passes even for messages that
		// decide a fight. For the others, only the suspicion of cheating counts.
		const int code = codeOf(message, sent[2]);
		// Refusals that the player has ordered don't count.
		if (code == EMError::CHEATING_SUSPECTS ||
		    (decidesFight && code != EMError::SUCCESS && code != EMError::FAILED)) {
			find("the server refuses " + std::string(message.name) + ": " + refusalText(code));
		}
	};
}

// A repeated request must not be paid again, for example after the connection was lost.
void RandomPlayer::watchPayments()
{
	server.onAnswer = [this](const Message& request, const engine::Value& arguments) {
		const std::string described = std::string(request.name) + engine::describe(arguments);
		const practice::Player* const player = server.players.of(account, PlainClient::newestServer);
		if (!player) {
			return;
		}
		// Compared with the purse noted at the answer before, so whatever was lost since then is
		// put down to this request.
		const Purse now{player->money, player->coin, player->life.amount, player->energy.amount};
		// The ally's requests may change the player's purse, too. The new state is noted, but it
		// isn't blamed on his taps.
		if (requestsOfAlly.erase(described)) {
			purse = now;
			return;
		}
		if (tapsBlindly && now.front() < purse.front()) {
			find("the second of two fast taps has bought what the first one has just shown: " +
			     std::string(request.name));
		}
		// Paid means that at least one of the four amounts has fallen, even if another has grown,
		// as when money is changed into coins.
		const bool paid = !std::ranges::equal(now, purse, std::greater_equal());
		// Noted before the next return, or else the same loss would be found again at the
		// following request.
		purse = now;
		if (!paid || std::ranges::find(boughtByEachTap, request.name) != std::end(boughtByEachTap)) {
			return;
		}
		// The same request with the same arguments may be paid for at tap 12 and again at tap 13,
		// but not twice at 12. Both touches of a double tap share one number.
		const Payment payment{described, taps};
		if (std::ranges::find(payments, payment) != payments.end()) {
			find("one tap has paid twice for " + payment.request);
		}
		payments.push_back(payment);
	};
}
