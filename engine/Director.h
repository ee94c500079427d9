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

	// Screens are designed for a window of this size in points, and all of it is visible in every window: wider ones
	// show more at the sides, narrower ones more at the top and the bottom. A phone with a window of 1386 x 640 pixels
	// has 1386 x 640 points, a tablet with 1024 x 768 pixels has 960 x 720.
	void setDesignSize(Size size) { design = size; }
	Size designSize() const { return design; }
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

// Makes the node as large as the window, also after the window's size has changed. Layers and scenes are, unless code
// gives them another size.
void fillWindow(Node& node);
// Places the node in the window by a share of its size, and keeps it there when that size changes: {0.5, 0.5} is the
// middle of the window, {0.5, 0} that of its lower edge. The node's parent has to fill the window.
void keepAt(Node& node, Point share, Point distance = {});
inline constexpr Point windowMiddle{0.5, 0.5};
// Scales a picture so that it covers the whole window, and keeps it in the middle.
void coverWindow(Node& picture);

} // namespace engine
