/*
 * Loads, paints, tints and scales pictures, and finds them by name. Pictures turns a name into a
 * shared Picture, from a sheet's frame, a file or a registered painter, and remembers the result,
 * including failures. A Picture then hands out pixels for a wanted tint and size: it halves its
 * own pixels step by step or paints itself anew, and keeps the copies in a cache. All pixels here
 * are premultiplied, which the tinting relies on. Slow reading and painting goes to the
 * background, and its results are stored by the functions that those jobs return.
 */
#include "engine/Picture.h"

#include "engine/Background.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/PropertyList.h"
#include "engine/Signs.h"
#include "engine/Single.h"

#include <SDL_image.h>
#include <pixman.h>

#include <algorithm>
#include <ranges>
#include <span>

namespace engine {

namespace {

// The stride is in bytes and a pixel has four of them. Rows are longer than the picture is wide,
// so a row can't be found from the width.
std::uint32_t* rowOf(const Pixels& pixels, int y)
{
	return pixman_image_get_data(pixels.get()) + y * (pixman_image_get_stride(pixels.get()) / 4);
}

// One frame of a sprite sheet. It may be stored turned by 90 degrees and without its transparent margins.
struct Frame {
	int x = 0;
	int y = 0;
	int width = 0;
	int height = 0;
	bool isTurned = false;
	int left = 0;
	int top = 0;
	int fullWidth = 0;
	int fullHeight = 0;

	// The two versions of the format name the same fields differently.
	explicit Frame(const Value& frame)
	{
		const auto field = [&frame](std::string_view name, std::string_view newer) -> const Value& {
			return frame[name] ? frame[name] : frame[newer];
		};
		const auto text = [&field](std::string_view name, std::string_view newer) {
			return field(name, newer).text().c_str();
		};
		double right = 0;
		double up = 0;
		isTurned = field("rotated", "textureRotated").flag();
		// A text that doesn't match leaves the numbers at zero, and cut() refuses a frame without
		// width or height.
		std::sscanf(text("frame", "textureRect"), "{{%d,%d},{%d,%d}}", &x, &y, &width, &height);
		std::sscanf(text("offset", "spriteOffset"), "{%lf,%lf}", &right, &up);
		if (std::sscanf(text("sourceSize", "spriteSourceSize"), "{%d,%d}", &fullWidth, &fullHeight) != 2) {
			fullWidth = width;
			fullHeight = height;
		}
		left = margin(fullWidth, width, right);
		// The offset counts upwards but rows count downwards, hence the minus sign.
		top = margin(fullHeight, height, -up);
	}

	// If a part of 60 pixels in a whole of 100 is moved by 5, its margin is 20 + 5 = 25. The
	// limits keep the conversion to int defined; a margin of -1 makes cut() refuse the frame.
	static int margin(double whole, double part, double moved)
	{
		return static_cast<int>(std::clamp((whole - part) / 2 + moved, -1.0, 1e6));
	}

	// Copies the frame out of the sheet into a picture of its full size, with the margins left
	// transparent. Returns null if the frame doesn't fit into the sheet or into its full size.
	Pixels cut(const Pixels& sheet) const
	{
		const auto fits = [](int start, int length, int room) {
			// Subtracting from the room, instead of adding start and length, can't overflow with
			// huge numbers from the list.
			return start >= 0 && length > 0 && length <= room && start <= room - length;
		};
		// A turned frame takes up its height across the sheet and its width down the sheet.
		const bool isInside = fits(x, isTurned ? height : width, widthOf(sheet)) &&
		                      fits(y, isTurned ? width : height, heightOf(sheet)) && fits(left, width, fullWidth) &&
		                      fits(top, height, fullHeight);
		Pixels whole = isInside ? makePicture(fullWidth, fullHeight) : nullptr;
		for (int row = 0; whole && row < height; ++row) {
			for (int column = 0; column < width; ++column) {
				// The top row of a turned frame is the rightmost column of its place in the sheet.
				// With x = 10 and a height of 2, row 0 is read from column 11 and row 1 from
				// column 10.
				rowOf(whole, top + row)[left + column] =
				    isTurned ? rowOf(sheet, y + column)[x + height - 1 - row] : rowOf(sheet, y + row)[x + column];
			}
		}
		return whole;
	}
};

// Ten bits for each channel keep strengths up to 1023 apart, so tints that lighten get cache keys
// of their own.
int code(Color color)
{
	return color.red << 20 | color.green << 10 | color.blue;
}

// Up to 255, a strength darkens the colours; above that, it makes them lighter up to white.
std::uint32_t tinted(std::uint32_t pixel, int shift, int strength)
{
	const std::uint32_t alpha = pixel >> 24;
	const std::uint32_t value = pixel >> shift & 0xFF;
	const auto share = static_cast<std::uint32_t>(std::clamp(strength, 0, 510));
	// Premultiplied white equals the alpha. With an alpha of 200 and a value of 100, a strength of
	// 510 gives 100 + 100 = 200, and a strength of 128 gives 50. The subtraction is unsigned and
	// needs a value no larger than the alpha.
	return (share <= 255 ? value * share / 255 : value + (alpha - value) * (share - 255) / 255) << shift;
}

Pixels tinted(const Pixels& pixels, Color tint)
{
	// Without a tint the same pixels are shared, not copied, so the result must not be written to.
	if (tint == Color()) {
		return pixels;
	}
	Pixels copy = makePicture(widthOf(pixels), heightOf(pixels));
	for (int y = 0; copy && y < heightOf(pixels); ++y) {
		for (int x = 0; x < widthOf(pixels); ++x) {
			const std::uint32_t pixel = rowOf(pixels, y)[x];
			rowOf(copy, y)[x] = (pixel & 0xFF000000) | tinted(pixel, 16, tint.red) | tinted(pixel, 8, tint.green) |
			                    tinted(pixel, 0, tint.blue);
		}
	}
	return copy;
}

Pixels scaled(const Pixels& pixels, int width, int height)
{
	Pixels copy = makePicture(width, height);
	if (copy) {
		pixman_transform_t back;
		// The transform leads from the copy back to the source, so shrinking 200 pixels to 100
		// needs a factor of 2.
		pixman_transform_init_scale(&back, pixman_double_to_fixed(static_cast<double>(widthOf(pixels)) / width),
		                            pixman_double_to_fixed(static_cast<double>(heightOf(pixels)) / height));
		pixman_image_set_transform(pixels.get(), &back);
		pixman_image_set_filter(pixels.get(), PIXMAN_FILTER_BILINEAR, nullptr, 0);
		// Repeating the outermost pixels keeps the edges from fading out.
		pixman_image_set_repeat(pixels.get(), PIXMAN_REPEAT_PAD);
		pixman_image_composite32(PIXMAN_OP_SRC, pixels.get(), nullptr, copy.get(), 0, 0, 0, 0, 0, 0, width, height);
		// The source is shared with whoever else draws it, so its repeat mode and transform are
		// put back. Until then, no other thread may use it.
		pixman_image_set_repeat(pixels.get(), PIXMAN_REPEAT_NONE);
		pixman_image_set_transform(pixels.get(), nullptr);
	}
	return copy;
}

// Takes the colours of a surface with the format RGBA32 and multiplies them with their opacity.
void copyPremultiplied(const SDL_Surface& image, const Pixels& target)
{
	for (int y = 0; y < image.h; ++y) {
		// The pitch is in bytes and may include padding after the last pixel of a row.
		const auto* source =
		    static_cast<const std::uint8_t*>(image.pixels) + static_cast<std::ptrdiff_t>(y) * image.pitch;
		for (std::uint32_t& pixel : std::span(rowOf(target, y), static_cast<std::size_t>(image.w))) {
			const std::uint32_t alpha = source[3];
			// For example, a channel of 200 with an alpha of 128 becomes 100.
			const auto channel = [alpha](std::uint8_t value) { return value * alpha / 255; };
			pixel =
			    alpha == 0 ? 0 : alpha << 24 | channel(source[0]) << 16 | channel(source[1]) << 8 | channel(source[2]);
			source += 4;
		}
	}
}

} // namespace

Pixels readPicture(const std::string& bytes)
{
	using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
	SDL_RWops* const source = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
	// The 1 lets SDL_image close the source, also when reading fails.
	const Surface image(source ? IMG_Load_RW(source, 1) : nullptr, SDL_FreeSurface);
	Pixels pixels = image ? makePicture(image->w, image->h) : nullptr;
	if (!pixels) {
		return nullptr;
	}
	// Drawings and most PNG files. SDL's functions for all formats take several times as long.
	if (image->format->format == SDL_PIXELFORMAT_RGBA32) {
		copyPremultiplied(*image, pixels);
		return pixels;
	}
	const int stride = pixman_image_get_stride(pixels.get());
	// This surface has no memory of its own: what is drawn on it lands directly in the new
	// picture.
	const Surface target(
	    SDL_CreateRGBSurfaceWithFormatFrom(rowOf(pixels, 0), image->w, image->h, 32, stride, SDL_PIXELFORMAT_ARGB8888),
	    SDL_FreeSurface);
	// Without this, transparent pixels would be blended with the empty target instead of being
	// copied with their alpha.
	SDL_SetSurfaceBlendMode(image.get(), SDL_BLENDMODE_NONE);
	if (!target || SDL_BlitSurface(image.get(), nullptr, target.get(), nullptr) != 0) {
		return nullptr;
	}
	// Entries of a palette can be transparent too, even though such a format has no alpha mask.
	if (image->format->Amask || image->format->palette) {
		SDL_PremultiplyAlpha(image->w, image->h, SDL_PIXELFORMAT_ARGB8888, target->pixels, stride,
		                     SDL_PIXELFORMAT_ARGB8888, target->pixels, stride);
	}
	return pixels;
}

// The size is read before the pixels are moved away, because the class declares it first. The
// pixels must not be null.
Picture::Picture(Pixels shown)
    : full{static_cast<double>(widthOf(shown)), static_cast<double>(heightOf(shown))}, pixels(std::move(shown))
{
}

Picture::Picture(Size size, Paint paint)
    : full{std::floor(size.width), std::floor(size.height)}, paint(std::move(paint)),
      // What flashes in another colour soon needs its usual copies again.
      copies(4)
{
}

const Pixels& Picture::whole() const
{
	if (!pixels) {
		pixels = paint(static_cast<int>(full.width), static_cast<int>(full.height));
	}
	return pixels;
}

bool Picture::isOpaque() const
{
	if (!opaque) {
		opaque = true;
		// Calling whole() in the condition makes sure that something painted has its pixels before
		// the loop reads them.
		for (int y = 0; *opaque && y < heightOf(whole()); ++y) {
			const std::span row(rowOf(pixels, y), static_cast<std::size_t>(widthOf(pixels)));
			opaque = std::ranges::all_of(row, [](std::uint32_t pixel) { return pixel >> 24 == 255; });
		}
	}
	return *opaque;
}

const Pixels& Picture::shown(Color tint, Size size) const
{
	// Rounded up, so that no gap appears between neighbouring pictures; rounding errors are ignored.
	const auto length = [](double exact) { return std::max(1.0, std::ceil(exact - 0.01)); };
	// A copy of a picture that is much larger than the screen would take too much memory.
	constexpr double most = 1 << 23;
	// The limit is 8388608 pixels, such as 4096 by 2048. Beyond it, the picture is returned in its
	// own size and has to be enlarged when it is drawn.
	if (length(size.width) * length(size.height) > most) {
		return halved(tint, static_cast<int>(full.width), static_cast<int>(full.height));
	}
	const int width = static_cast<int>(length(size.width));
	const int height = static_cast<int>(length(size.height));
	const Pixels& larger = halved(tint, width, height);
	if (width == widthOf(larger) && height == heightOf(larger)) {
		return larger;
	}
	const auto* const exact =
	    copies.getSteady(std::tuple(code(tint), width, height), [&] { return copy(tint, width, height); });
	// While no copy of the exact size is ready, the next larger halving is shown instead.
	return exact && **exact ? **exact : larger;
}

std::shared_ptr<Pixels> Picture::copy(Color tint, int width, int height) const
{
	if (!paint) {
		return std::make_shared<Pixels>(scaled(halved(tint, width, height), width, height));
	}
	// Painting so many pixels takes less than a fiftieth of a frame.
	constexpr int few = 5000;
	// The job gets its own copy of the paint function, so it doesn't depend on this picture still
	// being there.
	const auto work = [paint = paint, tint, width, height] { return tinted(paint(width, height), tint); };
	if (width * height <= few) {
		return std::make_shared<Pixels>(work());
	}
	// The place is returned empty and filled once the job is done. Both sides share it, so it
	// stays valid even if the cache drops it first.
	auto place = std::make_shared<Pixels>();
	background().run(
	    [work, place](std::stop_token) -> Background::Result {
		    return [place, painted = work()] { *place = painted; };
	    },
	    Life::endless());
	return place;
}

// Halves the picture while it stays at least as large as asked for. Scaling down by more than a half in one step would
// skip pixels.
const Pixels& Picture::halved(Color tint, int width, int height) const
{
	int nearWidth = static_cast<int>(full.width);
	int nearHeight = static_cast<int>(full.height);
	// A picture of 400 by 300 that is wanted at 90 by 60 becomes 200 by 150 and then 100 by 75,
	// where another halving would be too small. The wanted sides must be at least 1, as shown()
	// ensures; with zeros the loop wouldn't end.
	while (nearWidth >= 2 * width && nearHeight >= 2 * height) {
		nearWidth /= 2;
		nearHeight /= 2;
	}
	if (nearWidth == static_cast<int>(full.width) && tint == Color{}) {
		return whole();
	}
	// Each halving is made from the one twice as large, which is cached in the same way. The tint
	// is applied once, at full size, and the smaller copies inherit it.
	return *copies.get(std::tuple(code(tint), nearWidth, nearHeight), [&] {
		return std::make_shared<Pixels>(
		    nearWidth == static_cast<int>(full.width)
		        ? tinted(whole(), tint)
		        : scaled(halved(tint, 2 * nearWidth, 2 * nearHeight), nearWidth, nearHeight));
	});
}

Pixels Pictures::read(const std::string& name)
{
	const auto file = files().find(name);
	const auto bytes = file ? readFile(*file) : std::nullopt;
	Pixels pixels = bytes ? readPicture(*bytes) : nullptr;
	if (!pixels && complaints.insert(name).second) {
		log((file ? "not a picture: " : "no such picture: ") + name);
	}
	return pixels;
}

Pictures::Pictures()
{
	paint("signs/", paintSign);
}

// Replaces an earlier painter with the same prefix. Pictures that find() already remembers aren't
// painted again.
void Pictures::paint(std::string prefix, Painter painter)
{
	painters.insert_or_assign(std::move(prefix), std::move(painter));
}

PicturePtr Pictures::painted(std::string_view name) const
{
	// Longer prefixes come later.
	for (const auto& [prefix, painter] : painters | std::views::reverse) {
		if (name.starts_with(prefix)) {
			// For the prefix "signs/", the name "signs/arrow.png" reaches the painter as "arrow".
			// If that painter returns null, shorter prefixes aren't tried.
			const std::string_view rest = name.substr(prefix.size());
			return painter(rest.substr(0, rest.find_last_of('.')));
		}
	}
	return nullptr;
}

PicturePtr Pictures::find(std::string_view name)
{
	if (name.empty()) {
		return nullptr;
	}
	if (const auto frame = frames.find(name); frame != frames.end()) {
		return frame->second;
	}
	auto known = loaded.find(name);
	if (known == loaded.end()) {
		const std::string file(name);
		PicturePtr picture = files().exists(name) ? nullptr : painted(name);
		if (const Pixels pixels = picture ? nullptr : read(file)) {
			picture = std::make_shared<Picture>(pixels);
		}
		// Null is remembered too, so that a missing picture isn't searched for at every call.
		known = loaded.emplace(file, std::move(picture)).first;
	}
	return known->second;
}

void Pictures::load(const std::string& name, std::function<void()> done, Life owner)
{
	const bool isKnown = frames.contains(name) || loaded.contains(name);
	const auto file = isKnown ? std::nullopt : files().find(name);
	// A known name also takes this way, without reading anything, so that the callback doesn't run
	// before load() returns.
	background().run(
	    [this, name, file, done = std::move(done)](std::stop_token) -> Background::Result {
		    const auto bytes = file ? readFile(*file) : std::nullopt;
		    const Pixels pixels = bytes ? readPicture(*bytes) : nullptr;
		    return [this, name, pixels, done] {
			    if (pixels) {
				    // If find() has loaded the picture in the meantime, that one stays. A failure
				    // isn't stored here, so the next find() tries again and logs it.
				    loaded.try_emplace(name, std::make_shared<Picture>(pixels));
			    }
			    done();
		    };
	    },
	    std::move(owner));
}

void Pictures::addFrames(std::string_view plist)
{
	const auto text = files().read(plist);
	const Value list = text ? readPropertyList(*text) : Value();
	// "art/ui.plist" gives "art/". Without a slash, npos + 1 wraps around to 0 and the folder is
	// empty.
	const std::string folder(plist.substr(0, plist.find_last_of('/') + 1));
	const Pixels sheet = text ? read(folder + list["metadata"]["textureFileName"].text()) : nullptr;
	if (!sheet) {
		return;
	}
	for (const auto& [name, frame] : list["frames"].fields()) {
		// Every frame gets pixels of its own, so the sheet can be released at the end of this
		// method.
		if (const Pixels pixels = Frame(frame).cut(sheet)) {
			frames[name] = std::make_shared<Picture>(pixels);
		} else {
			log("the sheet " + std::string(plist) + " has no place for " + name);
		}
	}
}

void Pictures::freeUnused()
{
	// A count of 1 means that only this map holds the picture. Null entries count 0 and go as
	// well.
	std::erase_if(loaded, [](const auto& entry) { return entry.second.use_count() <= 1; });
}

Pictures& pictures()
{
	return single<Pictures>();
}

} // namespace engine
