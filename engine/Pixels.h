#pragma once

#include <memory>

typedef union pixman_image pixman_image_t;

namespace engine {

// An image in memory: colours with their opacity or, as a mask, only how much of each pixel is covered.
using Pixels = std::shared_ptr<pixman_image_t>;

// None when there is no such size.
Pixels makePicture(int width, int height);
Pixels makeMask(int width, int height);

} // namespace engine
