#!/usr/bin/env python3
"""Fails where the game, its servers or their build leave something out that no compiler misses."""

import pathlib
import re
import sys

# Whatever a manager holds of one player must go when another begins, and a PlayerSingleton sees to it. These hold
# nothing of the kind.
HOLD_NO_PLAYER = {
    "AnalyticsHandler": "passes on what others tell",
    "AudioManager": "plays sounds",
    "Bots": "are the same for all players",
    "CheatsHandle": "is the developers' own",
    "ConfigurationManagerHandler": "takes what holds for all players",
    "CustomerSupportHandler": "leads to a service, which forgets its player itself",
    "EditorSession": "edits levels",
    "GlobalManager": "tells the others",
    "LinkedPictures": "holds pictures by their accounts",
    "PersistentAnimatedTransitionController": "leads from scene to scene",
    "PlayerSingleton": "is made of one",
    "ServerDialogs": "tells how the connection is",
    "ServerWrapper": "is connected anew with the next player",
    "StoreBonusManager": "takes what holds for all players",
}


CLASS = re.compile(r"^(?:class|struct) (\w+)([^;{]*)\{", re.MULTILINE)


def steps_of_home(headers):
    """All kinds of HomeStep but those that others derive from."""
    bases = {name: set(re.findall(r"\w+", rest))
             for path in headers for name, rest in CLASS.findall(path.read_text(encoding="utf-8"))}
    steps, last = {"HomeStep"}, set()
    while steps != last:
        last, steps = steps, steps | {name for name, rest in bases.items() if rest & steps}
    return steps - set().union(*bases.values())


def ways_missing_at_home(root, scene):
    """Live events and offers that no player would find."""
    def read(path):
        return (root / path).read_text(encoding="utf-8")

    templates = re.findall(r'"template": "([\w/]+)"', scene)
    home = scene + "".join(read(f"content/templates/{name}.json") for name in templates)
    features = dict(re.findall(r'auto (\w+) = "(\w+)"', read("game/state/FeatureNames.h")))
    faults = []
    for path in sorted((root / "game/events").rglob("*.[ch]*")):
        for base, feature in re.findall(r"(\.feature = |LiveEvent\()FeatureNames::(\w+)", read(path)):
            event = features[feature]
            if f'"EventButton": {{ "event": "{event}"' not in home and f'"feature": "{event}"' not in home:
                faults.append(f"home has neither a button nor a page for {event}")
            if base == ".feature = " and f'"MilestoneEventStep": {{ "event": "{event}"' not in scene:
                faults.append(f"home never shows what {event} has brought")
    for offer in re.findall(r'"name": "(\w+)", "template": "offers/Button"', scene):
        if not re.search(rf'"OfferStep": {{ "button": "[^"]*/{offer}"', scene):
            faults.append(f"home never shows the offer {offer}")
    return faults


def unknown_names(root):
    """Templates and other files that code opens by a name such as "park/OutOfCoins", and that have another one now."""
    folders = [folder for folder in (root / "content").iterdir() if folder.is_dir() and folder.name != "node_modules"]
    files = {path.relative_to(start).with_suffix("").as_posix()
             for folder in folders for path in folder.rglob("*") for start in (folder, folder.parent)}
    places = {folder.name for folder in (root / "content/templates").iterdir()}
    return [f"{path.relative_to(root)}: there is no {name} in content"
            for path in sorted((root / "game").rglob("*.[ch]*"))
            for name in re.findall(r'"([a-z]+(?:/\w+)*/[A-Z]\w*)"', path.read_text(encoding="utf-8"))
            if name.split("/")[0] in places and name not in files]


def files_left_out(root):
    """What nobody would answer, as the servers' lists don't name it."""
    lists = {"backend/routes": ("backend/game/Feature.cpp", "FEATURE"), "backend/services": ("backend/Service.cpp", "SERVICE")}
    return [f"{path.relative_to(root)}: nobody is let in there: {file} leaves it out"
            for folder, (file, word) in lists.items()
            for text in [(root / file).read_text(encoding="utf-8")]
            for path in sorted((root / folder).glob("*.cpp"))
            if f"{word}({path.stem});" not in text]


def unquoted_commands(root):
    """Those of the build that fail where the project lies in a folder such as "game (1)"."""
    rooms = [folder for folder in root.iterdir() if folder.is_dir() and folder.name != "build"]
    files = [file for room in rooms for name in ("CMakeLists.txt", "*.cmake") for file in room.rglob(name)]
    return [f"{file.relative_to(root)}: a command isn't VERBATIM" for file in files
            for text in [file.read_text(encoding="utf-8")]
            if text.count("add_custom_command(") > text.count("VERBATIM")]


def main():
    root = pathlib.Path(__file__).resolve().parent.parent
    told_at_start = (root / "game/startup/ServerParts.cpp").read_text(encoding="utf-8")
    live_events = (root / "game/events/LiveEvents.cpp").read_text(encoding="utf-8")
    home = (root / "content/scenes/BusinessScene.json").read_text(encoding="utf-8")
    headers = sorted((root / "game").rglob("*.h"))
    steps = steps_of_home(headers)
    faults = ways_missing_at_home(root, home) + unknown_names(root) + files_left_out(root)
    faults += unquoted_commands(root)
    for path in headers:
        text = path.read_text(encoding="utf-8")
        classes = list(CLASS.finditer(text))
        for found, following in zip(classes, classes[1:] + [None]):
            name, bases = found.groups()
            body = text[found.end():following.start() if following else len(text)]
            where = f"{path.relative_to(root)}: {name}"
            if "Engine::Singleton<" in bases and name not in HOLD_NO_PLAYER:
                faults.append(f"{where} is no PlayerSingleton. Make it one, or say in tests/house.py why not")
            if "static void Listen();" in body and f"{name}::Listen();" not in told_at_start:
                faults.append(f"{where} hears nothing of the server: game/startup/ServerParts.cpp leaves it out")
            if "PlayerSingleton<" in bases and "Event" in bases and f"{name}::Instance()" not in live_events:
                faults.append(f"{where} never takes place: game/events/LiveEvents.cpp leaves it out")
            if name in steps and f'"{name}":' not in home:
                faults.append(f"{where} is never due: \"Sequence\" in content/scenes/BusinessScene.json leaves it out")
    print("\n".join(faults))
    sys.exit(1 if faults or not headers else 0)


main()
