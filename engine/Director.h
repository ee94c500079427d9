#pragma once

#include "engine/Geometry.h"
#include "engine/Node.h"

#include <memory>
#include <optional>
#include <vector>

namespace engine {

class Canvas;

enum class Platform { Windows = 0, Linux = 1, Mac = 2, Android = 3, IPhone = 4, IPad = 5 };

// Which scene runs, what lies above it, and how large the window is.
//
// A change of scene takes effect just before the next frame is drawn; of several in one frame the last one holds.
class Director {
public:
	using ScenePtr = std::shared_ptr<Scene>;

	// The first scene, entered at once.
	void runScene(ScenePtr scene);
	// Ends the running scene and, if it covers another one, that too.
	void replaceScene(ScenePtr scene);
	// The covered scene stays as it is and enters again when the new one is popped.
	void pushScene(ScenePtr scene);
	void popScene();
	// Still the old one while a change is waiting.
	Scene* runningScene() const { return scenes.empty() ? nullptr : scenes.back().get(); }
	bool changesScene() const { return change != nullptr; }
	void changeScene();

	// One node above every scene, and one above that for developers.
	void setNotificationNode(NodePtr node) { put(notification, std::move(node)); }
	Node* notificationNode() const { return notification.get(); }
	void setOverlay(NodePtr node) { put(overlay, std::move(node)); }
	Node* overlayNode() const { return overlay.get(); }

	// The height is fixed, the width follows the window's shape.
	void setDesignSize(Size size) { design = size; }
	// Every node that filled the window fills it again, and what stood in the middle still does.
	void setFrameSize(std::optional<Size> pixels);
	Size windowSize() const;
	std::optional<Size> frameSize() const { return frame; }
	Point centre() const { return {windowSize().width / 2, windowSize().height / 2}; }

	void setCanvas(Canvas* canvas) { screen = canvas; }
	// Everything from below to above. Without a window nothing is drawn.
	void draw();
	// At once and out of turn, so that a progress bar moves while work is being done.
	void drawNotificationNode();
	// What goes on moving in such pictures.
	void setNotificationNode_update(Node* node);
	// From above to below.
	std::vector<Node*> touchOrder() const;

	Platform platform = Platform::Linux;

	// Everything leaves, from above to below.
	void end();

private:
	void put(NodePtr& place, NodePtr node);
	void endScene();

	std::vector<ScenePtr> scenes;
	std::function<void()> change;
	NodePtr notification;
	Node* moving = nullptr;
	Life movingLife;
	NodePtr overlay;
	Size design{960, 640};
	std::optional<Size> frame;
	Canvas* screen = nullptr;
};

Director& director();

} // namespace engine
