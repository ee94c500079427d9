#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

struct Mix_Chunk;
typedef struct _Mix_Music Mix_Music;

namespace engine {

// Music and effects, by the names that their files have without folder and ending. Where nothing can be heard, and for
// sounds that have no file, all else works the same.
class Audio {
public:
	~Audio();

	// One piece at a time, again and again.
	void playMusic(std::string_view name);
	void stopMusic();
	void pauseMusic();
	void resumeMusic();
	void playEffect(std::string_view name, bool loops = false);
	// From 0 to 1.
	void setMusicVolume(double volume);
	void setEffectsVolume(double volume);

	// For tests: what was asked for, oldest first, and the music that would be heard now.
	const std::vector<std::string>& effects() const { return asked; }
	const std::string& music() const { return playing; }

private:
	bool isOpen();
	static std::string fileOf(std::string_view name);
	// One line for each sound that is missing or broken.
	void complain(std::string_view name);

	enum class Device { Unknown, Open, Silent } device = Device::Unknown;
	std::shared_ptr<Mix_Music> piece;
	std::map<std::string, std::shared_ptr<Mix_Chunk>, std::less<>> chunks;
	std::set<std::string, std::less<>> complaints;
	std::vector<std::string> asked;
	std::string playing;
};

Audio& audio();

} // namespace engine
