#pragma once

class City;
class MainSceneUserVO;

// What players look like on the streets where they meet.
namespace citizens {

// Adds the player himself.
void addPlayer(City& city);
// Dresses him and his followers as his record says.
void dressPlayer(City& city);
// Adds another player with the beauty who follows him.
void addOther(City& city, const MainSceneUserVO& user);

inline constexpr const char* spirit = "nvjingling";

} // namespace citizens
