#pragma once

#include "engine/Widget.h"

#include <memory>
#include <string>

// A web page inside the game, scaled to fit. Only phones support it: elsewhere this returns null. The simulated phone
// has no browser and shows the page's address.
std::shared_ptr<engine::Widget> webView(const std::string& address, engine::Size size);
