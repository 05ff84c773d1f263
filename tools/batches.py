#!/usr/bin/env python3
"""Sorts sources into batches that are compiled as one, since most of a compiler's time goes into the headers they share.

Usage: batches.py OUT SOURCE... writes the batches below OUT and prints their paths as a CMake list. A batch holds up to
eight sources of one folder that can't get in each other's way: none says a name that another keeps private, nor does any
header that it includes, and none stands behind a "using namespace" that it doesn't have itself. Paths in a batch are
relative, so checkouts share a cache.
"""
import re
import sys
from functools import cache
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
MOST = 8
NOT_CODE = re.compile(r'''R"(\w*)\(.*?\)\1"|"(?:\\.|[^"\\\n])*"|(?<!\w)'(?:\\.|[^'\\])+'|//[^\n]*|/\*.*?\*/|^#(?:\\\n|[^\n])*''',
                      re.S | re.M)
NO_NAMES = {"const", "final", "override", "noexcept", "operator", "static_assert", "decltype", "requires", "enum", "struct"}


@cache
def tokens(path):
    return re.findall(r"\w+|::|->|\S", NOT_CODE.sub(" ", path.read_text()))


@cache
def words(path):
    """The names that a file says without saying whose they are."""
    code = tokens(path)
    return {word for before, word in zip([""] + code, code) if before not in (".", "->", "::")}


def statements(code):
    """What stands directly in a namespace, a statement at a time, without what its brackets hold but for enumerators."""
    statement, depth = [], 0
    for token in code:
        if depth == 0 and token in "{}" and (token == "}" or statement[:1] == ["namespace"]):
            statement = []
            continue
        lists_names = depth == 1 and statement[:1] == ["enum"] and statement[1] != "class"
        if depth == 0 or lists_names:
            statement.append(token)
        depth += (token in "({[") - (token in ")}]")
        is_macro = token == ")" and statement[0].startswith("KORV_")
        if depth == 0 and (token == ";" or is_macro or token == "}" and "(" in statement and "=" not in statement):
            yield statement
            statement = []


def declared(statement):
    if statement[0] == "using" and "=" not in statement:
        return
    is_value, angles = False, 0
    for before, word, after in zip([""] + statement, statement, statement[1:]):
        angles = max(0, angles + (word == "<") - (word == ">"))
        is_value = word in ("=", ":") or is_value and word not in (",", "{")
        is_name = word.isidentifier() and word not in NO_NAMES and before != "::" and after in "([{=,;:}" or after == "final"
        if is_name and not is_value and not angles and before not in ("", "~"):
            yield word
        if word == "(" and "=" not in statement:
            return


@cache
def names(path):
    """What stands in it for all who include it."""
    return frozenset(name for statement in statements(tokens(path)) for name in declared(statement))


@cache
def headers(path):
    included = re.findall(r'^#include "(.+)"', path.read_text(), re.M)
    return [h for name in included for h in (ROOT / "src" / name, ROOT / name, path.parent / name) if h.exists()]


def all_headers(path):
    """Also those that the others include."""
    found, left = set(), {path}
    while left:
        left = {header for file in left for header in headers(file)} - found
        found |= left
    return found


class Source:
    def __init__(self, path):
        self.path = path
        self.directives = {"".join(s) for s in statements(tokens(path)) if s[:2] == ["using", "namespace"]}
        public = frozenset().union(*map(names, headers(path)))
        self.private = names(path) - public
        self.words = words(path) | public
        self.included = frozenset().union(*map(names, all_headers(path)))

    def disturbs(self, other):
        return self.private & other.words or (self.private - self.included) & other.included

    def gets_on_with(self, other):
        is_chain = self.directives <= other.directives or other.directives <= self.directives
        return is_chain and not self.disturbs(other) and not other.disturbs(self)


def batches(paths):
    found = []
    for source in map(Source, sorted(paths)):
        fits = (batch for batch in found if len(batch) < MOST and all(map(source.gets_on_with, batch)))
        if batch := next(fits, None):
            batch.append(source)
        else:
            found.append([source])
    return [sorted(batch, key=lambda source: len(source.directives)) for batch in found]


def main():
    folders, written = {}, []
    for path in map(Path, sys.argv[2:]):
        folders.setdefault(path.resolve().parent, []).append(path.resolve())
    for folder, paths in folders.items():
        for number, batch in enumerate(batches(paths)):
            file = Path(sys.argv[1]) / folder.relative_to(ROOT) / f"{number}.cpp"
            text = "".join(f'#include "{source.path.relative_to(ROOT)}"\n' for source in batch)
            if not file.exists() or file.read_text() != text:
                file.parent.mkdir(parents=True, exist_ok=True)
                file.write_text(text)
            written.append(str(file))
    print(";".join(written), end="")


if __name__ == "__main__":
    main()
