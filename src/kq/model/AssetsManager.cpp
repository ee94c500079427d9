#include "kq/model/AssetsManager.h"

#include "engine/Picture.h"
#include "engine/Single.h"

AssetsManager& AssetsManager::getInstance()
{
	return engine::single<AssetsManager>();
}

void AssetsManager::addTexturesCache()
{
	for (const std::string& picture : pictures) {
		engine::pictures().find(picture);
	}
}
