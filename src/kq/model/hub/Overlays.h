#pragma once

#include <functional>

class ZKGameScene;

namespace engine {
class Node;
class Scene;
} // namespace engine

// Windows and overlays that several scenes show.
class Overlays {
public:
	// The news, above the parent or else the running scene.
	void showNotice(engine::Node* parent, std::function<void()> onClose);

	// The loading overlay, with a bar that follows the progress that the scene itself reports.
	void showLoading(ZKGameScene& scene);
	void removeLoading();

	// Fights ignore the device's home key.
	static void addHomeListener(const engine::Scene& scene);
};
