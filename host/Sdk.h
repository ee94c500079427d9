#pragma once

#include <string>

// The host application's functions for the edition, the expansion file and the sign-in to social platforms. The client
// polls for the results of asynchronous calls.
class Sdk {
public:
	static constexpr int ePlatform_None = 0;
	static constexpr int ePlatform_Weixin = 1;
	static constexpr int ePlatform_QQ = 2;
	// The stored sign-in can be used.
	static constexpr int eFlag_Succ = 0;

	static int getEMPackage();

	// Starts unpacking the expansion file.
	static void obbUnZipFolder(int first, int second);
	// The number of files unpacked so far; -1 when all are done.
	static int getFinishCount();
	// The path has no trailing separator.
	static std::string getExternalStorageDirectory();

	// The platform of the sign-in that the phone has stored, and its state.
	static int MSDK_WGGetLoginRecord();
	static int MSDK_WGGetLoginRecord_flag();
	// Platform 0 uses the stored sign-in.
	static void MSDK_WGLogin(int platform);
	static void MSDK_WGLogout();
	static bool MSDK_WGIsPlatformInstalled(int platform);

	// The result of the sign-in; "" until it has ended.
	static std::string getOpenId();
	static std::string getToken();
	static std::string getLoginRet();
	// These clear the values before a new sign-in.
	static void setOpenId();
	static void setToken();
	static void setLoginRet();

	static void MSDK_WGQueryQQMyInfo();
	static void MSDK_WGQueryWXMyInfo();
	static std::string getNickName();
	static void resetNickName();
};
