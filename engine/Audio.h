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

// Plays music and effects, named after their files without folder and extension. Without an audio device, or for
// missing files, calls have no effect but are recorded all the same.
class Audio {
public:
	~Audio();

	// Repeats the music until other music starts.
	void playMusic(std::string_view name);
	void stopMusic();
	void pauseMusic();
	void resumeMusic();
	void playEffect(std::string_view name, bool loops = false);
	// From 0 to 1.
	void setMusicVolume(double volume);
	void setEffectsVolume(double volume);

	// For tests: all requested effects, oldest first, and the current music.
	const std::vector<std::string>& effects() const { return asked; }
	const std::string& music() const { return playing; }

private:
	bool isOpen();
	static std::string fileOf(std::string_view name);
	// Logs a missing or broken sound once.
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
