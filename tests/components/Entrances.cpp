/*
 * Searches the client's source text for screens that are registered but neither named in quotes
 * nor created with make elsewhere, and compares them with the client's own list. The sources are
 * found by a relative path, so the working folder must contain src/kq.
 */
#include "kq/layer/Screens.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>
#include <string>

namespace {

// Names quoted in WithoutEntrance.cpp or mentioned in line comments would count as entrances, so
// both are left out.
std::string codeOfClient()
{
	std::string code;
	for (const auto& file : std::filesystem::recursive_directory_iterator("src/kq")) {
		if (file.is_regular_file() && file.path().filename() != "WithoutEntrance.cpp") {
			std::stringstream content;
			content << std::ifstream(file.path()).rdbuf();
			code += content.str();
		}
	}
	return std::regex_replace(code, std::regex(R"(//[^\n]*)"), "");
}

} // namespace

// Screens open each other by name, or create each other.
TEST(Entrances, OnlyTheListedScreensAreOpenedByNobody)
{
	const std::string code = codeOfClient();
	const std::regex registration(R"re(ScreenEntry<[^;"]*"(\w+)")re");
	// A registration contains the quoted name itself; if it stayed, no screen would be found
	// unopened.
	const std::string rest = std::regex_replace(code, registration, "");
	std::set<std::string> unopened;
	for (std::sregex_iterator entry(code.begin(), code.end(), registration); entry != std::sregex_iterator(); ++entry) {
		const std::string name = (*entry)[1];
		if (rest.find('"' + name + '"') == std::string::npos && rest.find("make<" + name + ">") == std::string::npos) {
			unopened.insert(name);
		}
	}
	const auto& listed = screens::withoutEntrance();
	EXPECT_EQ(unopened, std::set<std::string>(listed.begin(), listed.end()));
}
