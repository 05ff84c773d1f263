#!/usr/bin/env python3
"""Keeps the house as docs/architecture.md draws it. Fails for an include that points upwards or into another feature's
sub-folder, for an operation of a floor above that nobody fills, and for a name in the facade's lists without its class."""
import re
import sys
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
FEATURES = "map city military player alliance social shop events settings hud".split()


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


def main():
    src = ROOT / "src"
    sources = {file.relative_to(src): file.read_text() for file in sorted(src.rglob("*")) if file.suffix in (".h", ".cpp")}
    faults = [*wrong_includes(sources), *unfilled_operations(sources), *names_without_class(sources)]
    print("\n".join(faults))
    sys.exit(bool(faults))


if __name__ == "__main__":
    main()
