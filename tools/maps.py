#!/usr/bin/env python3
"""Draws the maps of the campaign and the siege: land with a road from stage to stage.

It writes the drawings of the land, and the layouts with the stages and cities on the road. Run it after changing it or
the chapters in res/datas/level.json, and commit its output.
"""

import json
import math
import pathlib
import random

from shapes import box, n, path, text

RES = pathlib.Path(__file__).parent.parent / "app/res"
LAYOUTS = RES / "UIStudio/UI"

# Layouts are made for this window. The land is larger, so that long phones and tablets have no black edges.
WINDOW = 960, 640
WIDTH, HEIGHT = 1425, 720
LEFT, ABOVE = (WIDTH - WINDOW[0]) / 2, (HEIGHT - WINDOW[1]) / 2

# Each season has the colours of the ground, its patches, the trees (two), the rocks and the water.
SEASONS = {
    "spring": ("#b5c48b", "#a6b97c", ("#7fa35f", "#e0a3ac"), "#9c9a86", "#7fb0bf"),
    "summer": ("#a9bd7c", "#98af6d", ("#5f8d4e", "#7aa257"), "#94907c", "#6ea6bb"),
    "autumn": ("#d8bd85", "#cbab70", ("#c8763b", "#b8933d"), "#a38b70", "#86aaae"),
    "winter": ("#dde2e0", "#ccd5d6", ("#7f9a90", "#a9bbb6"), "#a3a9ad", "#9dc0ce"),
    "desert": ("#e0c492", "#d4b37b", ("#a3975a", "#8f8a4c"), "#b98f66", "#86b0a8"),
    "dusk": ("#b79f96", "#a98d86", ("#6d6c5f", "#8b5f55"), "#83726f", "#7e93a8"),
}

# What stands on the siege's map beside the cities: the player's state and the buttons.
SIEGE_CONTROLS = [
    {"name": "Panel_Lord", "left": 12, "bottom": 10, "size": [300, 60], "background": "shade", "children": [
        {"name": "T_RoleIcon", "kind": "image", "left": 6, "size": [52, 52]},
        {"name": "T_FightRole_HPProgress", "kind": "bar", "left": 68, "width": 220, "height": 22},
        {"name": "T_Text_HP", "left": 68, "size": [220, 22], "fontSize": 18, "align": "centre", "outline": "ink"}]},
    {"name": "Panel_Double", "top": 72, "size": [500, 30], "flow": "row", "background": "none", "children": [
        {"name": "Text_Double_TB", "text": "铜币双倍", "color": "gold", "outline": "ink"},
        {"name": "Text_Double_BS", "text": "宝石双倍", "color": "gold", "outline": "ink"}]},
    {"name": "T_Btn_Ruler", "text": "规则", "left": 326, "bottom": 12, "size": [100, 56]},
    {"name": "Btn_Sweeping", "text": "扫荡", "right": 266, "bottom": 12, "size": [120, 56]},
    {"name": "Panel_Resets", "right": 130, "bottom": 12, "size": [128, 56], "background": "shade", "touch": False, "children": [
        {"name": "T_Number", "kind": "text", "label": "可重置", "size": [112, 36]}]},
    {"name": "T_Btn_Reset", "text": "重置", "right": 12, "bottom": 12, "size": [110, 56]}]


class Land:
    """A piece of land, seen from above at an angle. Places are given from the upper left corner of the window."""

    def __init__(self, season, road, seed):
        self.ground, self.patch, self.trees, self.rock, self.water = SEASONS[season]
        self.dice = random.Random(seed)
        self.road = road
        self.track = smooth(road)
        # What stands on the ground, by its distance from the viewer.
        self.things = []

    def shapes(self):
        shapes = [box("flat " + self.ground, 0, 0, WIDTH, HEIGHT)]
        shapes += [f"flat {self.patch} oval {n(self.dice.uniform(0, WIDTH))} {n(self.dice.uniform(0, HEIGHT))} "
                   f"{n(self.dice.uniform(60, 170))} {n(self.dice.uniform(18, 46))}" for _ in range(26)]
        shapes += self.river()
        shapes += self.way()
        self.mountains()
        self.woods()
        for _, thing in sorted(self.things, key=lambda thing: thing[0]):
            shapes += thing
        return shapes

    def river(self):
        """It flows from the upper to the lower edge, beside the stages."""
        x = self.dice.uniform(0.25, 0.75) * WIDTH
        bends = [(x + self.dice.uniform(-150, 150), y) for y in range(-40, HEIGHT + 200, 170)]
        line = curve(smooth(bends))
        return [f"line 46 {self.patch}- {line}", f"line 38 {self.water} {line}", f"line 5 {self.water}+ {line}"]

    def way(self):
        line = curve(self.track)
        return [f"line 25 #6b4f38 {line}", f"line 19 #ead4a6 {line}", f"line 2 #cfb27c {line}"]

    def clearance(self, x, y):
        """How far a place is from the road and the stages with their names."""
        return min(min(math.dist((x, y), point) for point in self.track),
                   min(math.dist((x, (y - stage[1]) * 0.8 + stage[1]), stage) - 50 for stage in self.road))

    def places(self, count, clearance, apart):
        found = []
        for _ in range(count * 30):
            place = self.dice.uniform(0, WIDTH), self.dice.uniform(60, HEIGHT + 20)
            if (len(found) < count and self.clearance(*place) > clearance and
                    all(math.dist(place, other) > apart for other in found)):
                found.append(place)
        return found

    def mountains(self):
        for x, y in self.places(13, 88, 105):
            for shift, size in ((-34, 0.7), (36, 0.62), (0, 1)):
                height = size * self.dice.uniform(76, 104)
                self.things.append((y + 6 * size, self.peak(x + shift, y + 6 * size, height)))

    def peak(self, x, y, height):
        half = height * 0.66
        top, bend = x + self.dice.uniform(-8, 8), self.dice.uniform(0.35, 0.6)
        edge = path("L", top + half * 0.2, y - height * bend, "L", top + half * 0.05, y - height * 0.25)
        return [f"{self.rock} " + path("M", x - half, y, "Q", x - half * 0.35, y - height * 0.45, top, y - height, "Q",
                                       x + half * 0.45, y - height * 0.4, x + half, y, "Z"),
                f"flat {self.rock}- " + path("M", top, y - height + 3) + edge +
                path("L", x + half * 0.1, y - 2, "H", x + half - 5, "Q", x + half * 0.45, y - height * 0.4, top,
                     y - height + 3, "Z"),
                "flat shine " + path("M", top, y - height + 3, "L", top - half * 0.22, y - height * 0.66, "L",
                                     top + half * 0.02, y - height * 0.74, "L", top + half * 0.17, y - height * 0.66,
                                     "Z")]

    def woods(self):
        for x, y in self.places(34, 42, 52):
            self.grove(x, y, 26, 11)

    def grove(self, x, y, width, depth):
        colour = self.trees[self.dice.random() < 0.3]
        for _ in range(self.dice.randint(2, 5)):
            at = x + self.dice.uniform(-width, width), y + self.dice.uniform(-depth, depth)
            size = self.dice.uniform(9, 14)
            self.things.append((at[1], [
                "line 4 wood " + path("M", *at, "v", -size), f"{colour} " +
                path("circle", at[0], at[1] - size * 1.6, size),
                "flat gleam " + path("circle", at[0] - size * 0.25, at[1] - size * 1.9, size * 0.5)]))


def smooth(points):
    """Points on a curve through these points."""
    track = []
    ends = [points[0], *points, points[-1]]
    for before, start, end, after in zip(ends, ends[1:], ends[2:], ends[3:]):
        for step in range(12):
            t = step / 12
            track.append(tuple(
                0.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t ** 3)
                for a, b, c, d in zip(before, start, end, after)))
    return track + [points[-1]]


def curve(track):
    return path("M", *track[0]) + "".join(path("L", *point) for point in track[1:])


def chapter_road(chapter):
    """Where the five stages stand, in the window."""
    rise = (1, -1)[chapter % 2]
    return [(130 + 165 * stage, 318 + rise * 92 * math.sin(0.9 * chapter + 1.75 * stage)) for stage in range(5)]


def siege_road():
    """Three rows of cities. The road turns at their ends."""
    rows = [[(118 + 180 * column, 232 + 148 * row + 14 * math.sin(2.1 * column + row)) for column in range(5)]
            for row in range(3)]
    return rows[0] + rows[1][::-1] + rows[2]


def land(season, road, seed):
    # The road comes from the edge of the land, and leads on to the next chapter.
    inside = [(x + LEFT, y + ABOVE) for x, y in road]
    picture = Land(season, inside, seed)
    picture.track = smooth([(-60, inside[0][1] + 60), *inside, (WIDTH + 60, inside[-1][1] - 60)])
    return {"area": [0, -HEIGHT, WIDTH, HEIGHT], "shapes": picture.shapes()}


def land_image(name):
    return {"name": "Image_Land", "picture": f"texture/map/{name}.png", "size": [WIDTH, HEIGHT],
            "pos": [WINDOW[0] // 2, WINDOW[1] // 2], "anchor": [0.5, 0.5]}


def stage(number, x, y):
    """A stage on the road: its name and stars show once it is open."""
    stars = [{"name": f"T_Star_{number}_{star}", "style": f"stageStar{star}"} for star in (1, 2, 3)]
    return {"name": f"Panel_Stage_{number}", "style": "stage", "pos": [round(x), WINDOW[1] - round(y)], "anchor": [0.5, 0.17], "children": [
        {"name": f"T_Btn_Dot_{number}", "style": "stageDot"},
        {"name": f"T_Btn_{number}", "style": "stageButton"},
        {"name": f"Image_Frame_{number}", "style": "stageFrame"},
        {"name": f"MissionUnit_{number}", "style": "stageUnit", "children": [
            {"name": f"T_Text_Dungeon_{number}", "style": "stageName"}, {"name": "StarEmpty", "style": "stageStars"},
            *stars]},
        {"name": f"Panel_AttackNow_{number}", "style": "stagePointer"}]}


def chapter_layout(chapter):
    """The map of a chapter. Its chests stand in the lower right corner."""
    number = chapter["id"]
    stages = [stage(row["id"], *place) for row, place in zip(chapter["sublevels"], chapter_road(number))]
    chests = [{"name": f"Panel_Box_{chest}", "style": "chest", "children": [
        {"name": f"Panel_Chest_{number}_{chest}", "style": "chestGlow"},
        {"name": f"T_Btn_Chest_{number}_{chest}", "style": "chestButton"},
        {"name": f"T_Pic_chest{kind}_Opened", "style": "chestOpened"},
        # Together the chests ask for all stars that the stages have.
        {"name": f"Text_Stars_{chest}", "text": f"{len(stages) * chest}星", "style": "chestStars"}]}
              for chest, kind in enumerate("JMS", 1)]
    hold = {"name": f"T_NumStar_Hold_{number}", "style": "starSum"}
    return [land_image(f"chapter_{number}"), *stages,
            {"name": "Panel_Chests", "style": "chests", "children": [{"name": "Image_Star_Sum", "style": "sumStar"}, hold,
                                                                     *chests]}]


def tours():
    """The countries through which the caravans travel: one below the other, each with its road."""
    width, height = 1180, 92
    shapes = []
    for row, season in enumerate(("autumn", "summer", "spring", "desert")):
        top = row * height
        country = Land(season, [(0, top), (width, top)], row)
        horizon, road = top + 38, path("M", 0, top + 66, "H", width)
        shapes += [box("flat " + country.ground, 0, top, width, height)]
        shapes += [f"flat {country.patch} oval {n(country.dice.uniform(0, width))} {n(top + y)} "
                   f"{n(country.dice.uniform(40, 120))} 6" for y in (12, 24, 40, 82) * 3]
        if season == "spring":
            # A broad river.
            shapes += [box(f"flat {country.water}", 0, top, width, 32), box(f"flat {country.water}+", 0, top + 9, width, 3)]
        shapes += [f"line 38 {country.patch}- {road}", f"line 32 #ead4a6 {road}", f"line 2 #cfb27c {road}"]
        for x in range(125, width, 75):
            if season in ("summer", "desert") and country.dice.random() < 0.6:
                country.things.append((horizon, country.peak(x, horizon, country.dice.uniform(24, 34))))
            elif country.dice.random() < 0.7:
                country.grove(x, horizon + 4, 20, 3)
        for _, thing in sorted(country.things, key=lambda thing: thing[0]):
            shapes += thing
        shapes += [f"line 2 ink {path('M', 0, top, 'H', width)}"] if row else []
    return {"area": [0, -4 * height, width, 4 * height], "shapes": shapes}


def siege_layout():
    """The cities on the road, and a chest beside every third one."""
    rows = [land_image("siege")]
    for city, (x, y) in enumerate(siege_road(), 1):
        rows.append({"name": f"T_Panel_City_{city}", "style": "siegeCity", "pos": [round(x), WINDOW[1] - round(y)]})
        if city % 3 == 0:
            rows.append({"name": f"T_Panel_SpecialEffects_{city}", "style": "siegeChest",
                         "pos": [round(x) + 66, WINDOW[1] - round(y) + 26]})
    return rows + SIEGE_CONTROLS


def write_layout(name, controls):
    rows = ",\n\t".join(text(control) for control in controls)
    (LAYOUTS / f"{name}.json").write_text(
        f'{{"name": {text(name)}, "background": "none", "children": [\n\t{rows}]}}\n', "utf-8")


def main():
    chapters = json.loads((RES / "datas/level.json").read_text("utf-8"))["levels"]
    seasons = list(SEASONS)
    maps = {f"chapter_{chapter['id']}": land(seasons[(chapter["id"] - 1) % len(seasons)], chapter_road(chapter["id"]),
                                             chapter["id"]) for chapter in chapters}
    for chapter in chapters:
        write_layout(f"DungeonMap_1_{chapter['id']}", chapter_layout(chapter))
    write_layout("DailyMission_ToltalWar", siege_layout())
    maps["siege"] = land("autumn", siege_road(), 99)
    maps["tours"] = tours()
    drawings = ",\n\t".join(f"{text(name)}: {text(picture)}" for name, picture in maps.items())
    (RES / "drawings/maps.json").write_text(f"{{\n\t{drawings}\n}}\n", "utf-8")


if __name__ == "__main__":
    main()
