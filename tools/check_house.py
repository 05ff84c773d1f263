#!/usr/bin/env python3
"""Keeps the house as docs/architecture.md draws it. Fails for an include that points upwards or into another feature's
sub-folder, for an operation of a floor above that nobody fills, for a name in the facade's lists without its class, for a
notification that goes round its declaration, for a message with another one's number, and for a path that is loaded and
has no file."""
import re
import sys
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
FEATURES = "map city military player alliance social shop events settings hud".split()
GENERATED = ["Prefabs/Scene/Map/MapData/Data.txt", "Prefabs/Scene/Map/TileObj/"]  # by terrain.py, for each build
OPTIONAL = ["Prefabs/Scene/Map/MapHUDSprite/MapHUDSprite"]  # for MapSprite, which the game never asks; an update may bring it


def floors():
    """For each folder of src/, the folders that it may use: those of its line in CMakeLists.txt, and theirs."""
    below = {}
    lines = re.findall(r"^korv_\w*module\((\w+)\s*(?:USES ([a-z ]+))?", (ROOT / "CMakeLists.txt").read_text(), re.M)
    for name, uses in lines + [("app", "hud")]:
        below[name] = {name}.union(*(below[used] for used in uses.split()))
    return below


def wrong_includes(sources):
    below = floors()
    for path, text in sources.items():
        own = path.parts[0]
        for included in re.findall(r'^#include "(.+)"', text, re.M):
            floor, *rest = included.split("/")
            if floor in below and floor not in below[own]:
                yield f"src/{path}: {included} is not below {own}"
            elif floor in FEATURES and floor != own and len(rest) > 1:
                yield f"src/{path}: {included} is {floor}'s own"


def unfilled_operations(sources):
    everything = "\n".join(sources.values())
    filled = set(re.findall(r"KORV_FILLS\((\w+), (\w+)\)", everything) + re.findall(r"(\w+)::(\w+)\s*\.Fill\(", everything))
    for path, text in sources.items():
        if path.name != "FromAbove.h":
            continue
        for namespace, names in re.findall(r"namespace (?:\w+::)*(\w+) \{|inline Operation<[^;{]*>\s+([\w,\s]+)", text):
            owner = namespace or owner
            for name in re.findall(r"\w+", names):
                if (owner, name) not in filled:
                    yield f"src/{path}: nobody fills {owner}::{name}"


def names_without_class(sources):
    provided = re.findall(r"^KORV_(?:MEDIATOR|PROXY|COMMAND)\((?:\w+::)*(\w+)", "\n".join(sources.values()), re.M)
    lists = re.findall(r"^constexpr [^=]*\[\] = \{.*?\};", sources[Path("core/AppFacade.cpp")], re.M | re.S)
    listed = re.findall(r'"(\w+)"', "".join(lists))
    yield from (f"src/core/AppFacade.cpp: there is no class {name}" for name in listed if name not in provided)
    yield from (f"src/core/AppFacade.cpp: {name} is in no list" for name in provided if name not in listed)


def undeclared_notifications(sources):
    """That sender and receiver keep to a declaration is the compiler's business; here, that there is exactly one."""
    homes = {}
    for path, text in sources.items():
        for name in re.findall(r'^inline constexpr [^;{(]+\{\s*"([^"]+)"\};', text, re.M):
            if name in homes:
                yield f"src/{path}: the notification {name} is declared in src/{homes[name]} already"
            homes[name] = path
        for name in re.findall(r'(?:SendByName|Notice<[^;(]*>)\(\s*"([^"]+)"', text):
            yield f"src/{path}: the notification {name} is named by a bare text"


def messages_of_one_number(protocol):
    """A request may share its number with a message that travels the other way."""
    owners = {}
    for file in sorted(protocol.glob("*.proto")):
        for name, number in re.findall(r"^message (\w+) \{[^}]*\bID = (\d+);", file.read_text(), re.M):
            owner = owners.setdefault((name.endswith("Req"), number), name)
            if owner != name:
                yield f"src/protocol/{file.name}: {name} has the number {number} of {owner}"


def paths_without_file(sources):
    """A path is a template, a sheet of pictures, or the beginning of several. One whose name nobody uses is not loaded."""
    files = [f"Prefabs/{file.relative_to(folder)}" for folder in (ROOT / "content/prefabs", ROOT / "content/art/Prefabs")
             for file in folder.rglob("*")]
    known = {*files, *(file + "/" for file in files), *(file.rstrip("0123456789") for file in files), *GENERATED,
             *OPTIONAL, "Prefabs/"}
    qualified = set(re.findall(r"::(\w+)", "\n".join(sources.values())))
    for path, text in sources.items():
        for name, loaded in re.findall(r'(?:(\w+) =\s+)?"(Prefabs/[^"]*)"', text):
            if loaded in known:
                continue
            own = sources.get(path.with_suffix(".cpp"), "")
            is_listed_only = path.suffix == ".h" and name and name not in qualified and not re.search(rf"\b{name}\b", own)
            if not is_listed_only:
                yield f"src/{path}: there is no {loaded}"


def main():
    src = ROOT / "src"
    sources = {file.relative_to(src): file.read_text() for file in sorted(src.rglob("*")) if file.suffix in (".h", ".cpp")}
    faults = [*wrong_includes(sources), *unfilled_operations(sources), *names_without_class(sources),
              *undeclared_notifications(sources), *messages_of_one_number(src / "protocol"),
              *paths_without_file(sources)]
    print("\n".join(faults))
    sys.exit(bool(faults))


if __name__ == "__main__":
    main()
