/*
 * Shows the lines of a talk one by one and dispatches EVENT_TALK_OVER on the tap after the last.
 */
#include "kq/layer/guide/GuideNpcTalkLayer.h"

#include "kq/model/GuideHandler.h"

#include "engine/Timeline.h"

#include <utility>

namespace {

constexpr const char* layout = "NewbieGuideUI_TextBox3";

} // namespace

GuideNpcTalkLayer::GuideNpcTalkLayer(engine::Value talks) : talks(std::move(talks))
{
	onRelease(addLayout(layout), ClickSound::None, [this] { showNextTalk(); });
	engine::timelines().play(layout, "Animation0");
	showNextTalk();
}

void GuideNpcTalkLayer::dtor()
{
	engine::timelines().release(layout);
}

void GuideNpcTalkLayer::showNextTalk()
{
	// Lines count from 1. With three lines, talkIndex goes from 1 to 3, and the next tap ends the
	// talk.
	if (talkIndex == static_cast<int>(talks.size())) {
		return GuideHandler::getInstance().dispatchEvent({GuideHandler::EVENT_TALK_OVER});
	}
	control("T_Text_Detail").setText(talks[++talkIndex].text());
}
