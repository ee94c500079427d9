#include "engine/Picture.h"

#include "engine/Background.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/PropertyList.h"
#include "engine/Single.h"

#include <SDL_image.h>

#include <cstdio>

namespace engine {

namespace {

std::shared_ptr<SDL_Surface> decode(const std::string& bytes)
{
	SDL_RWops* const source = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
	SDL_Surface* const image = source ? IMG_Load_RW(source, 1) : nullptr;
	SDL_Surface* const plain = image ? SDL_ConvertSurfaceFormat(image, SDL_PIXELFORMAT_ARGB8888, 0) : nullptr;
	SDL_FreeSurface(image);
	return plain ? std::shared_ptr<SDL_Surface>(plain, SDL_FreeSurface) : nullptr;
}

PicturePtr whole(std::shared_ptr<SDL_Surface> pixels)
{
	if (!pixels) {
		return nullptr;
	}
	const Rect part{0, 0, static_cast<double>(pixels->w), static_cast<double>(pixels->h)};
	return std::make_shared<const Picture>(std::move(pixels), part);
}

// "{{2,2},{64,32}}"
Rect rectangle(const std::string& text)
{
	Rect rect;
	const int read = std::sscanf(text.c_str(), "{{%lf,%lf},{%lf,%lf}}", &rect.x, &rect.y, &rect.width, &rect.height);
	return read == 4 ? rect : Rect{};
}

} // namespace

Picture::Picture(std::shared_ptr<SDL_Surface> pixels, Rect part) : part(part), pixels(std::move(pixels)) {}

std::shared_ptr<SDL_Surface> Pictures::read(const std::string& file)
{
	const auto bytes = files().exists(file) ? files().read(file) : std::nullopt;
	auto pixels = bytes ? decode(*bytes) : nullptr;
	if (!pixels) {
		log((bytes ? "not a picture: " : "no such picture: ") + file);
	}
	return pixels;
}

PicturePtr Pictures::find(std::string_view name)
{
	if (const auto frame = frames.find(name); frame != frames.end()) {
		return frame->second;
	}
	if (const auto known = loaded.find(name); known != loaded.end()) {
		return known->second;
	}
	const std::string file(name);
	return loaded[file] = name.empty() ? nullptr : whole(read(file));
}

void Pictures::load(const std::string& name, std::function<void()> done, Life owner)
{
	const bool known = frames.contains(name) || loaded.contains(name);
	const auto file = known ? std::nullopt : files().find(name);
	background().run(
	    [this, name, file, done = std::move(done)](std::stop_token) -> Background::Result {
		    const auto bytes = file ? readFile(*file) : std::nullopt;
		    const auto pixels = bytes ? decode(*bytes) : nullptr;
		    return [this, name, pixels, done] {
			    if (pixels) {
				    loaded.try_emplace(name, whole(pixels));
			    }
			    done();
		    };
	    },
	    std::move(owner));
}

void Pictures::addFrames(std::string_view plist)
{
	const std::string file(plist);
	const auto text = files().read(file);
	const Value sheet = text ? readPropertyList(*text) : Value();
	const std::string folder = file.substr(0, file.find_last_of('/') + 1);
	const std::string image = sheet["metadata"]["textureFileName"].text();
	const auto pixels = image.empty() ? nullptr : read(folder + image);
	if (!pixels) {
		log("no pictures in " + file);
		return;
	}
	const Rect whole{0, 0, static_cast<double>(pixels->w), static_cast<double>(pixels->h)};
	for (const auto& [name, frame] : sheet["frames"].fields()) {
		const Rect part = rectangle((frame["frame"] ? frame["frame"] : frame["textureRect"]).text());
		const bool inside = part.width > 0 && part.height > 0 && part.x >= 0 && part.y >= 0 &&
		                    part.x + part.width <= whole.width && part.y + part.height <= whole.height;
		if (inside) {
			frames[name] = std::make_shared<const Picture>(pixels, part);
		} else {
			log("no place in the sheet for " + name + " of " + file);
		}
	}
}

void Pictures::freeUnused()
{
	std::erase_if(loaded, [](const auto& entry) { return entry.second && entry.second.use_count() == 1; });
}

Pictures& pictures()
{
	return single<Pictures>();
}

} // namespace engine
