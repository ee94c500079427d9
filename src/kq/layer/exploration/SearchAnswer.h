#pragma once

#include "kq/component/dialog/TipCommon.h"
#include "kq/layer/ScreenBase.h"
#include "vtk/dp/User.h"

#include <utility>

// What follows a search: the screen shows what the lord has found. If the answer was lost with the connection, a toast
// tells that everything is in the bag.
inline Answer afterSearch(std::function<void(const Event& reply)> show, Refusal refusal = Refusal::Toast)
{
	const auto tell = [show = std::move(show)](const Event& reply) {
		reply["rewards"].isNone() ? showCommonTip("探索所得已放入背包") : show(reply);
	};
	// Energy also grows by itself, but every search brings coins.
	return {.onSuccess = tell, .refusal = refusal, .changes = &User::coin};
}
