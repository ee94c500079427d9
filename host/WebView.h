#pragma once

#include "engine/Widget.h"

#include <memory>
#include <string>

// A page of the web inside the game, made to fit. Only phones have such a thing; here it tells the page's address.
std::shared_ptr<engine::Widget> webView(const std::string& address, engine::Size size);
