#pragma once

#include "kq/layer/ScreenBase.h"

// Like `ask`, for functions that many screens share: the request belongs to the screen that is passed, and ends with
// it.
void askFor(engine::Node& screen, Request request, Answer answer);
