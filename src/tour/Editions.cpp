#include "tour/Tour.h"
#include "vtk/em/EMPackage.h"

#include "host/Device.h"

// The sign-in screens of other editions, and the unpacking of the expansion file.
namespace {

const TourStop socialNetwork(
    [](Tour& tour) {
	    tour.start();
	    tour.waitFor("LoginUI_MainNew");
	    tour.wait(1);
	    tour.picture("LoginUI_FB&Tourists");
	    tour.tap("Button_VisitoreLogin");
	    tour.wait(1);
	    tour.tap("T_Btn_SwitchingAccount");
	    tour.picture("LoginUI_Facebook");
    },
    EMPackage::TW_IOS_FACEBOOK);

const TourStop storePlatform(
    [](Tour& tour) {
	    tour.reachLogin();
	    tour.waitFor("LoginUI_TX");
	    tour.wait(1);
	    tour.picture("LoginUI_TX");
	    tour.tap("Button_QQ");
	    tour.wait(3);
	    tour.picture("LoginLayer with a name");
    },
    EMPackage::CN_ANDROID_YING_YONG_BAO_TALP);

const TourStop expansionFile(
    [](Tour& tour) {
	    // Unpacking stops at this number of files.
	    device().unpacked = {3266};
	    tour.start();
	    tour.waitFor("LoginUI_Loading");
	    tour.wait(1);
	    tour.picture("SceneLauncher");
    },
    EMPackage::TW_ANDROID_GOOGLEPLAY_FACEBOOK_IAB);

} // namespace
