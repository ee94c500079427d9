#pragma once

#include "kq/layer/Layer.h"

// Covers the screen while the client loads.
class LoadingOverlay : public Layer {
public:
	virtual void UpdateLoadingBar(double percent);
};

// The overlay at the start of the client: a logo, and a progress bar with the percentage.
class SceneLoading : public LoadingOverlay {
public:
	SceneLoading();
	void UpdateLoadingBar(double percent) override;

private:
	void dtor() override;
};

// The overlay between scenes: a random tip and an animation above the progress bar.
class SceneLoadingWithTip : public LoadingOverlay {
public:
	SceneLoadingWithTip();

private:
	void dtor() override;
	std::string tip() const;
	std::string picture() const;
};
