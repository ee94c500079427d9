/*
 * Holds fixed tables and the three lookups over them: from an edition to its channel, from a
 * store's package name to its channel, and from an Apple machine id to a readable name. Each
 * lookup walks its table from the top, takes the first row whose key is exactly equal, and has its
 * own answer for a key that isn't there. SdkManager uses the first two while it is being built and
 * the third when it is asked for the device's name. The tables are constant, so the lookups need
 * no setup and can be called in any order.
 */
#include "kq/sdk/SdkTables.h"

#include "vtk/em/EMPackage.h"
#include "vtk/em/EMPlatformChannel.h"

#include <algorithm>

namespace {

// Pairs a build's edition with the channel it stands for. The edition is the search key, so a
// second row for the same one would never be reached.
struct EditionChannel {
	int edition;
	int channel;
};

// Pairs a store's package name with its channel, for the edition that many stores share.
struct StoreChannel {
	std::string_view packageName;
	int channel;
};

// Pairs the id that the device reports with the name that is shown for it.
struct Machine {
	std::string_view id;
	std::string_view name;
};

// An edition without a row gets VELMIC from channelOfEdition(). TESSOM is one of them: its channel
// depends on the store, so channelOfBuild() looks in the next table as well.
constexpr EditionChannel editionChannels[] = {
    {EMPackage::TW_ANDROID_GOOGLEPLAY_FACEBOOK, EMPlatformChannel::Gavrel},
    {EMPackage::TW_ANDROID_GOOGLEPLAY_FACEBOOK_IAB, EMPlatformChannel::Gavrel_GooglePlay},
    {EMPackage::TW_ANDROID_GOOGLEPLAY_FACEBOOK_IAB2, EMPlatformChannel::Gavrel_GooglePlay2},
    {EMPackage::TW_IOS_FACEBOOK, EMPlatformChannel::Gavrel_IOS},
    {EMPackage::CN_ANDROID_YING_YONG_BAO_TALP, EMPlatformChannel::QQ_TALP},
    {EMPackage::CN_ANDROID_YING_YONG_BAO_TALP2, EMPlatformChannel::QQ_TALP2},
    {EMPackage::CN_ANDROID_YING_YONG_BAO_QUEN, EMPlatformChannel::QQ_QUEN},
    {EMPackage::CN_ANDROID_YING_YONG_BAO_BODRI, EMPlatformChannel::QQ_BODRI},
    {EMPackage::CN_ANDROID_YING_YONG_BAO_LISK, EMPlatformChannel::QQ_LISK},
    {EMPackage::CN_ANDROID_YING_YONG_BAO_LISK2, EMPlatformChannel::QQ_LISK2},
    {EMPackage::CN_ANDROID_YING_YONG_BAO_PUM, EMPlatformChannel::QQ_PUM},
    {EMPackage::CN_ANDROID_YING_YONG_BAO_PUM2, EMPlatformChannel::QQ_PUM2},
    {EMPackage::CN_ANDROID_YING_YONG_BAO_DERV, EMPlatformChannel::QQ_DERV},
    {EMPackage::CN_ANDROID_YING_YONG_BAO_DERV2, EMPlatformChannel::QQ_DERV2},
    {EMPackage::CN_ANDROID_YING_YONG_BAO_FENK, EMPlatformChannel::QQ_FENK},
    {EMPackage::CN_ANDROID_YING_YONG_BAO_FENK2, EMPlatformChannel::QQ_FENK2},
    {EMPackage::CN_IOS, EMPlatformChannel::APPSTORE},
    {EMPackage::VANDREL_BD91, EMPlatformChannel::BD91},
    {EMPackage::VANDREL_SJZS360, EMPlatformChannel::SJZS360},
    {EMPackage::VANDREL_WDJ, EMPlatformChannel::WDJ},
    {EMPackage::VANDREL_TXYYB, EMPlatformChannel::TXYYB},
    {EMPackage::VANDREL_GOOGLEPLAY, EMPlatformChannel::GOOGLEPLAY},
    {EMPackage::VANDREL_IOS_BDYX, EMPlatformChannel::IOS_BDYX},
    {EMPackage::VANDREL_IOS_CK, EMPlatformChannel::IOS_CK},
    {EMPackage::VANDREL_IOS_SJZS91, EMPlatformChannel::IOS_SJZS91},
    {EMPackage::VANDREL_IOS_PPZS, EMPlatformChannel::IOS_PPZS},
    {EMPackage::VANDREL_IOS_ITOOLS, EMPlatformChannel::IOS_ITOOLS},
    {EMPackage::VANDREL_IOS_DL, EMPlatformChannel::IOS_DL},
    {EMPackage::VANDREL_IOS_APPSTROE, EMPlatformChannel::IOS_APPSTROE},
    {EMPackage::VANDREL_IOS_XYZS, EMPlatformChannel::IOS_XYZS},
};

// Names must match in full, including case. Different packages may lead to one channel:
// "com.velmic.kq.meizu" and "com.velmic.kq.mz" both give MEIZU. The bare "com.velmic.kq", which
// getPackageName() falls back to, has no row and so leaves the channel unchanged.
constexpr StoreChannel storeChannels[] = {
    {"com.velmic.kq.wdj", EMPlatformChannel::WDJ},
    {"com.velmic.kq.huawei", EMPlatformChannel::HUAWEI},
    {"com.velmic.kq.gfan", EMPlatformChannel::JIFENG},
    {"com.velmic.kq.am", EMPlatformChannel::JINLI},
    {"com.velmic.kq.uc", EMPlatformChannel::UC},
    {"com.velmic.kq.qihu", EMPlatformChannel::SJZS360},
    {"com.velmic.kq.mi", EMPlatformChannel::MI},
    {"com.velmic.kq.downjoy", EMPlatformChannel::DANGLE},
    {"com.velmic.kq.anzhi", EMPlatformChannel::ANZHI},
    {"com.velmic.kq.baidu", EMPlatformChannel::BD91},
    {"com.velmic.kq.mumayi", EMPlatformChannel::MUMAYI},
    {"com.velmic.kq.yyh", EMPlatformChannel::YYH},
    {"com.velmic.kq.meizu", EMPlatformChannel::MEIZU},
    {"com.velmic.kq.mz", EMPlatformChannel::MEIZU},
    {"com.velmic.kq.lenovo", EMPlatformChannel::LIANXIANG},
    {"com.velmic.kq.nearme.gamecenter", EMPlatformChannel::OPPO},
    {"com.velmic.kq.coolpad", EMPlatformChannel::COOIPAD},
    {"com.velmic.kq.m4399", EMPlatformChannel::m4399},
    {"com.velmic.kq.sevenxz", EMPlatformChannel::QIXIAZI},
    {"com.velmic.kq.mzw", EMPlatformChannel::MUZHIWAN},
    {"com.velmic.kq.letv", EMPlatformChannel::LESHI},
    {"com.velmic.kq.vivo", EMPlatformChannel::VIVO},
    {"com.velmic.kq.youku", EMPlatformChannel::YOUKU},
    {"com.velmic.kq.sogou", EMPlatformChannel::SOUGOU},
    {"com.velmic.kq.wan37", EMPlatformChannel::SY37},
    {"com.velmic.kq.kpzs", EMPlatformChannel::KAOPU},
    {"com.velmic.kq.kaopu", EMPlatformChannel::KAOPU},
    {"com.velmic.kq.haima", EMPlatformChannel::HAIMA},
    {"com.velmic.kq.guopan", EMPlatformChannel::GUOPAN},
    {"com.velmic.kq.ccplay", EMPlatformChannel::CCZS},
    {"com.velmic.kq.sj49you", EMPlatformChannel::YOU49},
    {"com.velmic.kq.sy", EMPlatformChannel::SY07073},
    {"com.velmic.kq.papasdk", EMPlatformChannel::PAPA},
    {"com.velmic.kq.pengyouwan", EMPlatformChannel::PYW},
    {"com.velmic.kq.yq", EMPlatformChannel::PYW},
    {"com.velmic.kq.ouwan", EMPlatformChannel::OUWAN},
    {"com.velmic.kq.jrtt", EMPlatformChannel::JRTT},
    {"com.velmic.kq.shunwang", EMPlatformChannel::SHUNWANG},
    {"com.velmic.kq.paojiao", EMPlatformChannel::PAOJIAO},
    {"com.velmic.kq.iqiyi", EMPlatformChannel::PPS},
    {"com.velmic.kq.zy", EMPlatformChannel::ZHUOYI},
    {"com.velmic.kq.xmw", EMPlatformChannel::XIONGMAOWAN},
    {"com.tencent.tmgp.hulp", EMPlatformChannel::HULP},
    {"com.velmic.kq.egame", EMPlatformChannel::AIYOUXI},
    {"com.velmic.kq.anfan", EMPlatformChannel::ANFENG},
    {"com.velmic.kq.yeshen", EMPlatformChannel::YESHEN},
    {"com.velmic.kq.yxt", EMPlatformChannel::YUNXIAOTANG},
    {"com.velmic.kq.kuaiyong", EMPlatformChannel::KUAIYONG},
};

// The ids include the comma and the number after it, and near matches don't count: "iPad2,3" has a
// row, while "iPad2,4" has none and ends as an unknown device. A new model therefore needs a row
// for each of its ids.
constexpr Machine machines[] = {
    {"iPhone1,1", "iPhone 1G"},
    {"iPhone1,2", "iPhone 3G"},
    {"iPhone2,1", "iPhone 3GS"},
    {"iPhone3,1", "iPhone 4"},
    {"iPhone3,2", "Verizon iPhone 4"},
    {"iPhone4,1", "iPhone 4s"},
    {"iPhone5,2", "iPhone 5"},
    {"iPhone5,3", "iPhone 5c"},
    {"iPhone5,4", "iPhone 5c"},
    {"iPhone6,2", "iPhone 5s"},
    {"iPhone7,1", "iPhone 6"},
    {"iPhone7,2", "iPhone 6plus"},
    {"iPod1,1", "iPod Touch 1G"},
    {"iPod2,1", "iPod Touch 2G"},
    {"iPod3,1", "iPod Touch 3G"},
    {"iPod4,1", "iPod Touch 4G"},
    {"iPad1,1", "iPad"},
    {"iPad2,1", "iPad 2 (WiFi)"},
    {"iPad2,2", "iPad 2 (GSM)"},
    {"iPad2,3", "iPad 2 (CDMA)"},
    {"iPad2,5", "iPad mini"},
    {"iPad3,1", "iPad 3 "},
    {"iPad3,4", "iPad 4 "},
    {"i386", "Simulator"},
    {"x86_64", "Simulator"},
};

} // namespace

int channelOfEdition(int edition)
{
	// The last argument makes the search compare just the edition of each row, yet the result
	// points to the whole row. For TW_IOS_FACEBOOK that is the row with Gavrel_IOS.
	const auto* const row = std::ranges::find(editionChannels, edition, &EditionChannel::edition);
	// The end of the table means that nothing was found. It must be tested before the row is read,
	// because there is no row at that place.
	return row == std::end(editionChannels) ? EMPlatformChannel::VELMIC : row->channel;
}

std::optional<int> channelOfStore(std::string_view packageName)
{
	// Unlike channelOfEdition(), this gives no default. The caller can tell an unknown store from
	// a known one and keep the channel that it already has.
	const auto* const row = std::ranges::find(storeChannels, packageName, &StoreChannel::packageName);
	// Wrapping the channel in an optional gives both branches a common type; a bare number next to
	// nullopt wouldn't compile.
	return row == std::end(storeChannels) ? std::nullopt : std::optional(row->channel);
}

std::string_view nameOfMachine(std::string_view id)
{
	// The id is needed only during the search. The returned view points to literal text, not to
	// the argument, so it stays valid after the caller's string is gone, as getDeviceName() needs
	// with its temporary one.
	const auto* const row = std::ranges::find(machines, id, &Machine::id);
	return row == std::end(machines) ? "unknown ios device" : row->name;
}
