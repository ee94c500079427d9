#pragma once

#include <string>

// The host application's answers about the build, the expansion file and the sign-in of the social platforms.
// Every answer is a return value; what takes time is polled.
class Sdk {
public:
	static constexpr int ePlatform_None = 0;
	static constexpr int ePlatform_Weixin = 1;
	static constexpr int ePlatform_QQ = 2;
	// The kept sign-in can be used.
	static constexpr int eFlag_Succ = 0;

	static int getEMPackage();

	// Starts unpacking and returns at once. The count is -1 once nothing more will come.
	static void obbUnZipFolder(int first, int second);
	static int getFinishCount();
	// Without a separator at the end.
	static std::string getExternalStorageDirectory();

	// The platform of the sign-in that the phone has kept, and its state.
	static int MSDK_WGGetLoginRecord();
	static int MSDK_WGGetLoginRecord_flag();
	// Platform 0 signs in again with the kept one.
	static void MSDK_WGLogin(int platform);
	static void MSDK_WGLogout();
	static bool MSDK_WGIsPlatformInstalled(int platform);

	// "" until the sign-in has ended.
	static std::string getOpenId();
	static std::string getToken();
	static std::string getLoginRet();
	// Each forgets the kept value, before a new sign-in starts.
	static void setOpenId();
	static void setToken();
	static void setLoginRet();

	static void MSDK_WGQueryQQMyInfo();
	static void MSDK_WGQueryWXMyInfo();
	static std::string getNickName();
	static void resetNickName();
};
