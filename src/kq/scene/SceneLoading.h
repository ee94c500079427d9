#pragma once

#include "kq/layer/Layer.h"

// What lies over everything while the client loads.
class LoadingOverlay : public Layer {
public:
	virtual void UpdateLoadingBar(double percent);
};

// The logo and a bar with its number.
class SceneLoading : public LoadingOverlay {
public:
	SceneLoading();
	void UpdateLoadingBar(double percent) override;

private:
	void dtor() override;
};

// A tip and a moving picture to pass the time.
class SceneLoadingWithTip : public LoadingOverlay {
public:
	SceneLoadingWithTip();

private:
	void dtor() override;
	std::string tip() const;
	std::string picture() const;
};
