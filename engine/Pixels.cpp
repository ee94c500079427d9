#include "engine/Pixels.h"

#include <pixman.h>

namespace engine {

namespace {

Pixels make(pixman_format_code_t format, int width, int height)
{
	pixman_image_t* const image =
	    width > 0 && height > 0 ? pixman_image_create_bits(format, width, height, nullptr, 0) : nullptr;
	return image ? Pixels(image, pixman_image_unref) : nullptr;
}

} // namespace

Pixels makePicture(int width, int height)
{
	return make(PIXMAN_a8r8g8b8, width, height);
}

Pixels makeMask(int width, int height)
{
	return make(PIXMAN_a8, width, height);
}

} // namespace engine
