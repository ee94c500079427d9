#pragma once

#include "engine/Geometry.h"
#include "engine/Life.h"

#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace engine {

class Canvas;
class Node;
class Scene;
using NodePtr = std::shared_ptr<Node>;

enum class Platform { Windows = 0, Linux = 1, Mac = 2, Android = 3, IPhone = 4, IPad = 5 };

// Manages the running scene, the nodes above it and the size of the window.
//
// A change of scene takes effect just before the next frame is drawn. If there are several in one frame, the last one
// counts.
class Director {
public:
	using ScenePtr = std::shared_ptr<Scene>;

	// Starts the first scene at once.
	void runScene(ScenePtr scene);
	// Ends the running scene and all scenes that it covers.
	void replaceScene(ScenePtr scene);
	// The running scene is kept and enters again when the new one is popped.
	void pushScene(ScenePtr scene);
	void popScene();
	// Returns the old scene while a change is pending.
	Scene* runningScene() const { return scenes.empty() ? nullptr : scenes.back().get(); }
	bool changesScene() const { return change != nullptr; }
	void changeScene();

	// The notification node is drawn above every scene, the overlay of the developer tools above both.
	void setNotificationNode(NodePtr node) { put(notification, std::move(node)); }
	Node* notificationNode() const { return notification.get(); }
	void setOverlay(NodePtr node) { put(overlay, std::move(node)); }
	Node* overlayNode() const { return overlay.get(); }

	// The window always has the design's height in points; its width follows from the shape of the window.
	void setDesignSize(Size size) { design = size; }
	// Nodes that filled the window are resized with it, and their centred children stay centred.
	void setFrameSize(std::optional<Size> pixels);
	Size windowSize() const;
	std::optional<Size> frameSize() const { return frame; }
	Point centre() const { return {windowSize().width / 2, windowSize().height / 2}; }

	void setCanvas(Canvas* canvas) { screen = canvas; }
	// Draws the scene and the nodes above it, if there is a canvas.
	void draw();
	// Draws at once, outside of the normal frames, so that a progress bar moves during long work.
	void drawNotificationNode();
	// The node whose actions continue in these extra frames.
	void setNotificationNode_update(Node* node);
	// The topmost node comes first.
	std::vector<Node*> touchOrder() const;

	Platform platform = Platform::Linux;

	// Ends all scenes and removes the nodes above them.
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
