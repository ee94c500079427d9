/*
 * Collects picture names in a set, so that one registered twice is loaded once, and skips names
 * without a file.
 */
#include "kq/model/AssetsManager.h"

#include "engine/Files.h"
#include "engine/Picture.h"
#include "engine/Single.h"

AssetsManager& AssetsManager::getInstance()
{
	return engine::single<AssetsManager>();
}

void AssetsManager::addTexturesCache()
{
	for (const std::string& picture : pictures) {
		if (engine::files().exists(picture)) {
			engine::pictures().load(picture, [] {});
		}
	}
}
