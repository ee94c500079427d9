#include "engine/Picture.h"

#include "engine/Background.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/PropertyList.h"
#include "engine/Single.h"

#include <SDL_image.h>
#include <pixman.h>

#include <algorithm>
#include <cstdio>

namespace engine {

namespace {

std::uint32_t* rowOf(const Pixels& pixels, int y)
{
	return pixman_image_get_data(pixels.get()) + y * (pixman_image_get_stride(pixels.get()) / 4);
}

int widthOf(const Pixels& pixels)
{
	return pixman_image_get_width(pixels.get());
}

int heightOf(const Pixels& pixels)
{
	return pixman_image_get_height(pixels.get());
}

// An image file of any usual format.
Pixels decode(const std::string& bytes)
{
	using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
	SDL_RWops* const source = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
	const Surface image(source ? IMG_Load_RW(source, 1) : nullptr, SDL_FreeSurface);
	const Surface plain(image ? SDL_ConvertSurfaceFormat(image.get(), SDL_PIXELFORMAT_ARGB8888, 0) : nullptr,
	                    SDL_FreeSurface);
	Pixels pixels = plain ? makePicture(plain->w, plain->h) : nullptr;
	if (pixels) {
		SDL_PremultiplyAlpha(plain->w, plain->h, SDL_PIXELFORMAT_ARGB8888, plain->pixels, plain->pitch,
		                     SDL_PIXELFORMAT_ARGB8888, rowOf(pixels, 0), pixman_image_get_stride(pixels.get()));
	}
	return pixels;
}

// One frame of a sheet: a part of it that may lie on its side there, and whose empty margins were cut off.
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

	// The two forms of such lists have different names for the same.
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
		std::sscanf(text("frame", "textureRect"), "{{%d,%d},{%d,%d}}", &x, &y, &width, &height);
		std::sscanf(text("offset", "spriteOffset"), "{%lf,%lf}", &right, &up);
		if (std::sscanf(text("sourceSize", "spriteSourceSize"), "{%d,%d}", &fullWidth, &fullHeight) != 2) {
			fullWidth = width;
			fullHeight = height;
		}
		left = margin(fullWidth, width, right);
		top = margin(fullHeight, height, -up);
	}

	static int margin(double whole, double part, double moved)
	{
		return static_cast<int>(std::clamp((whole - part) / 2 + moved, -1.0, 1e6));
	}

	Pixels cut(const Pixels& sheet) const
	{
		const auto fits = [](int start, int length, int room) {
			return start >= 0 && length > 0 && length <= room && start <= room - length;
		};
		const bool isInside = fits(x, isTurned ? height : width, widthOf(sheet)) &&
		                      fits(y, isTurned ? width : height, heightOf(sheet)) && fits(left, width, fullWidth) &&
		                      fits(top, height, fullHeight);
		Pixels whole = isInside ? makePicture(fullWidth, fullHeight) : nullptr;
		for (int row = 0; whole && row < height; ++row) {
			for (int column = 0; column < width; ++column) {
				rowOf(whole, top + row)[left + column] =
				    isTurned ? rowOf(sheet, y + column)[x + height - 1 - row] : rowOf(sheet, y + row)[x + column];
			}
		}
		return whole;
	}
};

} // namespace

Size Picture::size() const
{
	return {static_cast<double>(widthOf(pixels)), static_cast<double>(heightOf(pixels))};
}

const Pixels& Picture::tinted(Color color) const
{
	if (color == Color{}) {
		return pixels;
	}
	if (constexpr std::size_t most = 8; copies.size() > most) {
		copies.clear();
	}
	Pixels& copy = copies[color.red << 16 | color.green << 8 | color.blue];
	if (copy) {
		return copy;
	}
	copy = makePicture(widthOf(pixels), heightOf(pixels));
	for (int y = 0; y < heightOf(pixels); ++y) {
		for (int x = 0; x < widthOf(pixels); ++x) {
			const std::uint32_t pixel = rowOf(pixels, y)[x];
			const auto channel = [pixel](int shift, int light) {
				return (pixel >> shift & 0xFF) * static_cast<std::uint32_t>(std::clamp(light, 0, 255)) / 255 << shift;
			};
			rowOf(copy, y)[x] =
			    (pixel & 0xFF000000) | channel(16, color.red) | channel(8, color.green) | channel(0, color.blue);
		}
	}
	return copy;
}

Pixels Pictures::read(const std::string& name)
{
	const auto file = files().find(name);
	const auto bytes = file ? readFile(*file) : std::nullopt;
	Pixels pixels = bytes ? decode(*bytes) : nullptr;
	if (!pixels && complaints.insert(name).second) {
		log((file ? "not a picture: " : "no such picture: ") + name);
	}
	return pixels;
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
		const Pixels pixels = read(file);
		known = loaded.emplace(file, pixels ? std::make_shared<Picture>(pixels) : nullptr).first;
	}
	return known->second;
}

void Pictures::load(const std::string& name, std::function<void()> done, Life owner)
{
	const bool isKnown = frames.contains(name) || loaded.contains(name);
	const auto file = isKnown ? std::nullopt : files().find(name);
	background().run(
	    [this, name, file, done = std::move(done)](std::stop_token) -> Background::Result {
		    const auto bytes = file ? readFile(*file) : std::nullopt;
		    const Pixels pixels = bytes ? decode(*bytes) : nullptr;
		    return [this, name, pixels, done] {
			    if (pixels) {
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
	const std::string folder(plist.substr(0, plist.find_last_of('/') + 1));
	const Pixels sheet = text ? read(folder + list["metadata"]["textureFileName"].text()) : nullptr;
	if (!sheet) {
		return;
	}
	for (const auto& [name, frame] : list["frames"].fields()) {
		if (const Pixels pixels = Frame(frame).cut(sheet)) {
			frames[name] = std::make_shared<Picture>(pixels);
		} else {
			log("the sheet " + std::string(plist) + " has no place for " + name);
		}
	}
}

void Pictures::freeUnused()
{
	std::erase_if(loaded, [](const auto& entry) { return entry.second.use_count() <= 1; });
}

Pictures& pictures()
{
	return single<Pictures>();
}

} // namespace engine
