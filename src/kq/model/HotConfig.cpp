/*
 * Reads the configuration once, when the shared object is built, and adds what the rest of the
 * game expects in it: the entry of the login server and `virtualBoard` as a boolean. It also
 * records the first reason why the file is of no use, which callers have to check before they rely
 * on the values.
 */
#include "kq/model/HotConfig.h"

#include "kq/sdk/SdkManager.h"
#include "kq/util/Globals.h"
#include "vtk/em/EMPackage.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Single.h"

#include <algorithm>

using engine::Value;

namespace {

constexpr const char* file = "src/config/conf_hot.json";

// The editions for QQ and WeChat accounts share one file, but each has its own login server.
Value hostName(const Value& config)
{
	switch (SdkManager::getInstance().getEMPackage()) {
	case EMPackage::CN_ANDROID_YING_YONG_BAO_QUEN: return "tx_quen";
	case EMPackage::CN_ANDROID_YING_YONG_BAO_BODRI: return "tx_bodri";
	case EMPackage::CN_ANDROID_YING_YONG_BAO_TALP:
	case EMPackage::CN_ANDROID_YING_YONG_BAO_TALP2: return "tx_talp";
	case EMPackage::CN_ANDROID_YING_YONG_BAO_LISK:
	case EMPackage::CN_ANDROID_YING_YONG_BAO_LISK2: return "tx_lisk";
	case EMPackage::CN_ANDROID_YING_YONG_BAO_PUM:
	case EMPackage::CN_ANDROID_YING_YONG_BAO_PUM2: return "tx_pum";
	case EMPackage::CN_ANDROID_YING_YONG_BAO_DERV:
	case EMPackage::CN_ANDROID_YING_YONG_BAO_DERV2: return "tx_derv";
	case EMPackage::CN_ANDROID_YING_YONG_BAO_FENK:
	case EMPackage::CN_ANDROID_YING_YONG_BAO_FENK2: return "tx_fenk";
	default: return config["host_name"];
	}
}

Value hostOf(const Value& config)
{
	const Globals& start = globals();
	// A login host given at the start takes precedence over the list in the file, whatever the
	// edition.
	if (!start.LOGIN_HOST.empty()) {
		return Value::record({{"client", "login"},
		                      {"url", start.LOGIN_HOST},
		                      {"port", start.LOGIN_PORT},
		                      {"retry", false},
		                      {"logincheck", start.LOGIN_CHECK}});
	}
	const auto hosts = config["hosts"].items();
	const auto host = std::ranges::find(hosts, hostName(config), [](const Value& entry) { return entry["name"]; });
	// A name that isn't in the list gives an empty value, which the constructor reports.
	return host == hosts.end() ? Value() : *host;
}

} // namespace

HotConfig& HotConfig::getInstance()
{
	return engine::single<HotConfig>();
}

HotConfig::HotConfig()
{
	const auto text = engine::files().read(file);
	// A parser's message goes into `wrong`, and the configuration goes on as an empty value.
	config = text ? engine::readJson(*text, &wrong).value_or(Value()) : Value();
	config.set("host", hostOf(config));
	config.set("virtualBoard", config["virtualBoard"] == "true");
	// The order matters: a missing or unreadable file also has no host, but the player should read
	// the real cause.
	if (!text) {
		wrong = "is missing";
	} else if (wrong.empty() && !config["host"]) {
		wrong = "names no login server " + hostName(config).text();
	}
	if (!wrong.empty()) {
		wrong = std::string(file) + ": " + wrong;
	}
}
