#pragma once

#include "kq/layer/Layout.h"

#include <functional>
#include <memory>

class CopyDM;
class LevelDM;

// The land of a chapter, with the stages on its road and the chests that the player earns with their stars.
class ChapterMap : public Layout {
public:
	ChapterMap(std::shared_ptr<CopyDM> chapter, std::function<void(int stage)> openStage);

	// The land is wider than a page.
	bool clipsChildren() const override { return true; }

private:
	void showStage(const LevelDM& stage, const std::function<void(int stage)>& openStage);
	void updateBoxState(int chest);
	void open(int chest);

	int boxState(int chest) const;

	const std::shared_ptr<CopyDM> chapter;
	const int id;
};
