"""The world once more, as continents with painted roads: templates/Prefabs/Map/Continent.

This layout has no pictures of its own. Its islands and stages stand where those of the world map stand; the player drags
the whole world under the camera. One unit of the scene is SCALE units of the map.
"""
import json

from press import PICTURES
from world import BOSSES, LANDS, SCALE as PIXELS, levels, picture

TEMPLATES = PICTURES.parent / "templates/Prefabs/Map/Continent"
SCALE = 40
CONTINENTS = {1000: "tree", 1101: "fire"}
SEA = (2480, 1880)
CAMERA = (0, 2.5, 6.75)  # where the world lies at first


def write(name, template):
    TEMPLATES.mkdir(parents=True, exist_ok=True)
    (TEMPLATES / (name + ".json")).write_text(json.dumps(template, ensure_ascii=False, indent=1) + "\n")


def chips():
    """The areas by their looks. Devices that save effects load the low ones, which are the same here."""
    for land, name in CONTINENTS.items():
        for number, (_, (width, height), _) in enumerate(LANDS[land]["areas"]):
            for level in range(levels(land)):
                size = (round(width + 24 / PIXELS, 1), round(height + 210 / PIXELS, 1))
                ground = picture("ground", (0, (160 + 12 - 210 / 2 - 12) / PIXELS), size, f"area_{land}_{number + 1}_{level}")
                for quality in ("", "low_"):
                    write(f"{quality}map_{name}_{number:02}_{level:02}", {"size": [width, height], "children": [ground]})


def road(land):
    """The squares of a land with the road between them, and the walks of the player's piece."""
    stages = list(LANDS[land]["stages"].items())
    walks = {}
    for i, ((_, a), (_, b)) in enumerate(zip(stages, stages[1:]), 2):
        walks[f"RootAnim{i:03}"] = {"tweens": [
            {"target": "piece", "property": axis, "from": [a[k]], "to": [b[k]], "length": 0.8, "easing": "InOutSine"}
            for k, axis in enumerate("xy")]}
    piece = {"name": "piece", "at": list(stages[0][1]), "size": [0, 0],
             "children": [picture("figure", (0, 14), (20, 24), "piece")]}
    write(f"road_{land}", {
        "size": [0, 0],
        "components": {"Ivra.Scenes.Map.BtnHolder": {
            "mapID": land, "meshRoad": "road", "meshAnim": "walk", "squareRoot": [f"square{stage}" for stage, _ in stages],
            "questData": [{"stageID": stage, "roadPaintID": i} for i, (stage, _) in enumerate(stages)]},
            "Canvas": {"overridesSorting": True, "sortingOrder": 2}},
        "children": [
            {"name": "road", "size": [0, 0], "components": {"Ivra.Scenes.Map.Road": {
                "squares": [list(at) for _, at in stages], "width": 4, "material": "Sprites/Default", "sortingOrder": 1}}},
            *({"name": f"square{stage}", "at": list(at), "size": [0, 0], "scale": [0.3 if stage in BOSSES else 0.25]}
              for stage, at in stages),
            {"name": "walk", "size": [0, 0], "components": {"Canvas": {"overridesSorting": True, "sortingOrder": 3}, "Animator": {}},
             "animations": walks, "children": [piece]}]})


def button():
    def text(size, colour="#2B2A33"):
        return {"Text": {"color": colour, "isTouchTarget": False, "style": {"size": size, "isBold": True, "fitsBest": True}}}
    ribbon = {"size": [260, 44], "at": [0, 66], "components": {"Image": {"sprite": "ui/pill", "type": "Sliced", "isTouchTarget": False}},
              "children": [{"name": "text", "anchor": "stretch", "margins": [14, 4, 14, 4], "components": text(26)}]}
    write("ribbon", ribbon)
    write("opening", {"size": [0, 0], "components": {"Animator": {}}, "animations": {"open": {"tweens": [
        {"target": "ring", "property": "scale", "from": [0.4], "to": [1.8], "length": 0.5},
        {"target": "ring", "property": "alpha", "from": [1], "to": [0], "length": 0.5}]}},
        "children": [{"name": "ring", "size": [96, 96], "components": {"Image": {"sprite": "ui/ring", "color": "#E0A92E", "isTouchTarget": False}}}]})
    states = ["closed", "closed_boss", "new", "new_boss", "clear", "clear_boss"]
    write("stage_button", {
        "size": [96, 96],
        "components": {
            "Image": {"sprite": "ui/white", "color": "#FFFFFF00"}, "Button": {},
            "Ivra.Scenes.Map.BtnQuest": {
                "btn": ".", "iconList": [f"map/stage_{state}" for state in states] + ["map/tree"], "iconImage": "icon",
                "NumDisp": {"imageList": [f"numbers/decimal_{i}" for i in range(10)], "imgObj": ["number/ones", "number/tens"],
                            "imgTrans": ["number/ones", "number/tens"], "root": "number"},
                "chapterInfo": {"sourseImage": [], "ribonObj": None},
                "ribonObj": "Prefabs/Map/Continent/ribbon", "eventBonusObj": "Prefabs/Map/Continent/ribbon",
                "infoPiece": "Prefabs/Map/Continent/balloon", "infoRootObj": "balloon", "effectRootObj": "effect",
                "OpenObject": "Prefabs/Map/Continent/opening"}},
        "children": [
            picture("icon", (0, 0), (96, 96), "stage_closed"),
            {"name": "number", "at": [0, -42], "size": [0, 0], "children": [
                {"name": name, "at": [x, 0], "size": [22, 30],
                 "components": {"Image": {"sprite": "numbers/decimal_0", "isTouchTarget": False}}}
                for name, x in (("ones", 11), ("tens", -11))]},
            {"name": "balloon", "at": [0, 84], "size": [0, 0]}, {"name": "effect", "size": [0, 0]}]})
    write("balloon", {
        "size": [96, 96], "components": {
            "Image": {"isTouchTarget": False},
            "Ivra.Scenes.Map.InfoPiece": {"iconImage": ".", "txtTop": None, "txtUnder": None, "pieceObj": "."}}})


def world():
    def continent(land, name):
        areas = LANDS[land]["areas"]
        tree = {"name": "word_tree", "template": "Prefabs/Map/tree_bring_up", "at": [4, 52], "scale": [0.5]}
        return {"name": name, "at": list(LANDS[land]["at"]), "size": [0, 0],
                "components": {"Ivra.Scenes.Map.MapContinentHolder": {
                    "ContinentName": name, "mapID": land, "ChipPos": [f"area{i}" for i in range(1, len(areas) + 1)],
                    "stageHolder": f"Prefabs/Map/Continent/road_{land}"}},
                "children": [{"name": f"area{i}", "at": list(at), "size": [0, 0]} for i, (at, _, _) in enumerate(areas, 1)] + (
                    [tree | {"components": {"Canvas": {"overridesSorting": True, "sortingOrder": 2}}}] if name == "tree" else [])}
    reach = [side / 2 / SCALE for side in SEA]
    edges = {"left": (-reach[0], 0), "right": (reach[0], 0), "lower": (0, -reach[1]), "upper": (0, reach[1])}
    write("clouds", {"size": [0, 0], "children": [
        picture(f"cloud{i}", at, (360, 150), "cloud") for i, at in enumerate([(-260, 90), (-190, -60), (-330, 10), (-210, 30)])]})
    write("continents", {
        "position": [0, 0, 0],
        "components": {
            "Canvas": {"isWorldSpace": True},
            "Ivra.Scenes.Map.View": {
                "mapTarget": "target", "mapDrag": "drag", "continents": [f"world/{name}" for name in CONTINENTS.values()],
                "NewMap": "world", "objCameraFocus": "target", "btn_resource": "Prefabs/Map/Continent/stage_button",
                "cloudManager": {"cloud": "Prefabs/Map/Continent/clouds", "CloudRoot": "world/clouds", "obj": None, "anim": None},
                "FlowerFukidashi": None, "bgCloudRoot": "world/sky"}},
        "children": [
            {"name": "edges", "position": [0, 0, 0],
             "children": [{"name": name, "position": [*at, 0]} for name, at in edges.items()]},
            {"name": "target", "position": list(CAMERA), "components": {"Ivra.Scenes.Map.MapTarget": {
                "Map": "/world", "minXObj": "/edges/left", "maxXObj": "/edges/right", "minYObj": "/edges/lower",
                "maxYObj": "/edges/upper"}}},
            {"name": "drag", "position": [0, 0, 0], "components": {"Ivra.Scenes.Map.MapDrag": {"mapTarget": "/target"}}},
            {"name": "world", "position": list(CAMERA), "scale": [1 / SCALE], "children": [
                picture("sea", (0, 0), SEA, "sea"), {"name": "sky", "size": [0, 0]},
                *(continent(land, name) for land, name in CONTINENTS.items()),
                {"name": "clouds", "size": [0, 0], "components": {"Canvas": {"overridesSorting": True, "sortingOrder": 4}}}]}]})


def draw(press):
    chips()
    for land in CONTINENTS:
        road(land)
    button()
    world()
