#include "kq/model/AnimationManager.h"

#include "kq/model/SoundManager.h"

#include "engine/Actions.h"

using engine::call;
using engine::scaleTo;
using engine::sequence;

void AnimationManager::bigBack(engine::Node& node)
{
	node.setScale(0.8);
	node.run(sequence(scaleTo(0.055, 1.15), scaleTo(0.05, 1)));
}

void AnimationManager::moveUp(engine::Node& node)
{
	node.run(engine::moveBy(0.08, {0, 80}));
}

void AnimationManager::smallOut(engine::Node& node, std::function<void()> after)
{
	node.setScale(1);
	node.run(sequence(scaleTo(0.05, 1.15), scaleTo(0.045, 0.7), call(std::move(after))));
}

void AnimationManager::playBtnCloseClick()
{
	SoundManager::getInstance().playEffect("ui_btn_close_click");
}
