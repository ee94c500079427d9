#pragma once

#include "kq/dm/Found.h"
#include "kq/layer/Layout.h"

#include <functional>

class CopyDM;
class LevelDM;

// The land of a chapter, with the stages on its road and the chests that the player earns with their stars.
class ChapterMap : public Layout {
public:
	ChapterMap(Found<CopyDM> chapter, std::function<void(int stage)> openStage);

	// The land is wider than a page.
	bool clipsChildren() const override { return true; }

private:
	void showStage(const LevelDM& stage, const std::function<void(int stage)>& openStage);
	void updateBoxState(int chest);
	void open(int chest);

	int boxState(int chest) const;

	const Found<CopyDM> chapter;
	const int id;
};
