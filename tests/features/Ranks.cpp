#include "kq/component/hero/ShowPlayer.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"

#include "engine/Director.h"

namespace {

class Ranks : public Play {};

} // namespace

TEST_F(Ranks, ShowAnyPlayer)
{
	play("lv60");
	PlainClient guanyu(server);
	const int id = guanyu.signIn("lv40-guanyu")["id"].integer();
	showPlayer(*engine::director().runningScene(), id);
	wait(0.5);
	EXPECT_TRUE(exists("RoleRankInfo"));
}
