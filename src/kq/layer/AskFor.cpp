#include "kq/layer/AskFor.h"

#include "kq/layer/Layout.h"

#include <utility>

namespace {

// Waits for the reply as an invisible part of the screen.
class Errand : public Layout {
public:
	void send(Request request, Answer answer)
	{
		answer.onEnd = [this, onEnd = std::move(answer.onEnd)] {
			if (onEnd) {
				onEnd();
			}
			// In the next frame, because the answer's other functions are still to be called.
			once(0, [this] { removeFromParent(); });
		};
		const bool mayComeLater = answer.mustArrive;
		if (!ask(std::move(request), std::move(answer)) && !mayComeLater) {
			removeFromParent();
		}
	}
};

} // namespace

void askFor(engine::Node& screen, Request request, Answer answer)
{
	const auto errand = engine::make<Errand>();
	screen.addChild(errand);
	errand->send(std::move(request), std::move(answer));
}
