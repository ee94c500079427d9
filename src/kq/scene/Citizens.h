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

// The skeleton of the star spirit, who follows its owner also into fights.
inline constexpr const char* spirit = "nvjingling";

} // namespace citizens
