/*
 * Chooses a logo file by the edition number and puts it on the widget that the caller passes in.
 * Editions with a numbered twin share its picture, and an edition without a case gets the default
 * one.
 */
#include "kq/sdk/Logo.h"

#include "kq/sdk/SdkManager.h"
#include "vtk/em/EMPackage.h"

#include <string>

void Utils::changeLogo(engine::Widget& image)
{
	const auto logo = [] {
		switch (SdkManager::getInstance().getEMPackage()) {
		case EMPackage::CN_ANDROID_YING_YONG_BAO_TALP:
		case EMPackage::CN_ANDROID_YING_YONG_BAO_TALP2: return "talp";
		case EMPackage::CN_ANDROID_YING_YONG_BAO_QUEN: return "quen";
		case EMPackage::CN_ANDROID_YING_YONG_BAO_BODRI: return "bodri";
		case EMPackage::CN_ANDROID_YING_YONG_BAO_LISK:
		case EMPackage::CN_ANDROID_YING_YONG_BAO_LISK2: return "lisk";
		case EMPackage::CN_ANDROID_YING_YONG_BAO_PUM:
		case EMPackage::CN_ANDROID_YING_YONG_BAO_PUM2: return "pum";
		case EMPackage::CN_ANDROID_YING_YONG_BAO_DERV:
		case EMPackage::CN_ANDROID_YING_YONG_BAO_DERV2: return "derv";
		case EMPackage::CN_ANDROID_YING_YONG_BAO_FENK:
		case EMPackage::CN_ANDROID_YING_YONG_BAO_FENK2: return "fenk";
		default: return "morv";
		}
	};
	// The returned name becomes the file name: "pum" gives texture/Logo/pum.png, so a new case
	// needs a picture of that name.
	image.setPicture(std::string("texture/Logo/") + logo() + ".png");
}
