#!/usr/bin/env python3
"""Lists operations of the game's own classes that scripts can't replace, because their HOTFIX line is missing.

Reads what the compiler made of them: an operation with the line has a slot of its own. Needs a debug build, where every
operation is still there. Usage, lowest library first: check_hotfix.py libkorv_util.a ... Fails when there are any.

A constructor has either the line or HotfixMade, which runs for what is made in one place; with both a script would run
twice.
"""
import pathlib
import re
import subprocess
import sys

SOURCES = pathlib.Path(__file__).parent.parent / "src"

# Classes and namespaces that have no such lines.
LEFT_OUT = set("""
    Engine Script HotfixSlot HotfixTable HotfixGiven HotfixPass HotfixResult LuaEnvironment
    INotification NotifiData INotifier Notifier Notice NoticeName Facade Model View Controller
    ICommand SimpleCommand MacroCommand IMediator Mediator IProxy Proxy Debuger
    ByteColor OrderedMap OvonicList NameHash FormatArg TableCore PoolName FromAbove Above Outside
    DateTime NumberCulture WorkerThread Services Asset PackageFormat ChatMessageTextType
""".split())

# Whole libraries: what joins the game to a window or to written commands is no part of the game.
OTHER_LIBRARIES = {"app", "services"}

# Single operations that have none: how templates set components, how classes hand themselves in, and what only passes
# on to an operation which has the line.
ALSO_LEFT_OUT = re.compile(
    r"""\b(Settings|SettingsChanged)$
      | ^TableDataMgr::Offer$
      | ^Entity::EntityBase::(Add|Get|Remove)Component$
      | ^(ForeignText::Arguments|MapTileDataJsonLoader::ForDecoration)$
      | ^(AppFacade::Provide\w*|FindNoder::Made)$
      | ^LocalEventCenter::(Fitting|Refuse|Listeners::.*|ListenersOf::.*)$
      | ^(WindowMediator::(Hear|Watch)|Subscriptions::Add|PoolRows::Fill)$
      | ^(Package::Package|MsgBoxRef::MsgBoxRef)$
      | ^StrUtil::FormatSafe$
      | ^SDKInstance::Tell$
      | \bNet::Answered$
    """,
    re.X,
)


def run(*command, text=None):
    return subprocess.run(command, input=text, capture_output=True, text=True, check=True).stdout.splitlines()


def without_brackets(name):
    """KorvGame::TableBase<A, B<C> >::Typed -> KorvGame::TableBase::Typed"""
    bare, depth = [], 0
    for i, letter in enumerate(name):
        depth -= letter == ">" and name[i - 1] != "-"
        if depth == 0 and letter not in "<>":
            bare.append(letter)
        depth += letter == "<"
    return "".join(bare)


def written_inside():
    """Classes whose constructors stand in them, and whether those take anything. The libraries don't tell them from the
    compiler's own."""
    constructor = re.compile(r"^ +(?:explicit )?([A-Z]\w+)\(([^;{}]*)\) *(?::[^;]*?)?\{", re.M)
    sources = (path for path in SOURCES.rglob("*.[hc]*") if path.parent.name != "engine")
    return {(name, bool(given)) for path in sources for name, given in constructor.findall(path.read_text())}


def operations(library, constructed):
    """The library's operations by name, and whether each can be replaced."""
    functions, written, slots = set(), set(), set()
    for line in run("nm", "--defined-only", "--format=posix", library):
        line, kind = (line.split(" ") + [""])[:2]
        if match := re.match(r"_ZZ(.*)E10hotfixSlot", line):
            slots.add("_Z" + re.sub(r"C1(?=E)", "C2", match[1]))  # a constructor is there twice
        elif kind in "tTW" and re.match(r"_ZNK?8KorvGame(?!6Engine)", line) and "." not in line:  # not a routine's pieces
            functions.add(line)
            if kind == "T":
                written.add(line)
    functions = sorted(functions)
    found, generated = {}, set()
    named = list(zip(functions, run("c++filt", "--no-params", text="\n".join(functions))))
    made = {without_brackets(match[1]) for _, name in named if (match := re.search(r"::HotfixMade<(.*)>$", name))}
    for symbol, name in named:
        if re.search(r"operator|\{|\(anonymous|::PB::(?!Table::\w+Table\b)", name):
            continue
        parts = without_brackets(name.replace("[abi:cxx11]", "")).split("::")[1:]
        if len(parts) < 2 or LEFT_OUT.intersection(parts[:-1]):
            continue
        can_be_replaced = symbol in slots
        if parts[-1] == "~" + parts[-2] or re.search("CI[12](N|St)", symbol):
            continue  # an inherited constructor
        if parts[-1] == parts[-2]:
            if "C1E" in symbol or re.search(r"C2E(RK|O)S\w*_$", symbol):
                continue  # each is there twice; and those that copy or move
            if symbol not in written and (parts[-2], not symbol.endswith("C2Ev")) not in constructed:
                continue  # the compiler's own
            can_be_replaced ^= "::".join(["KorvGame", *parts[:-1]]) in made
        if parts[-1].startswith("_internal_"):
            generated.add("::".join(parts[:-1]))
        name = "::".join(parts)
        found[name] = found.get(name, True) and can_be_replaced
    return {n: ok for n, ok in found.items() if n.rsplit("::", 1)[0] not in generated and not ALSO_LEFT_OUT.search(n)}


def main():
    homes, missing, constructed = {}, {}, written_inside()
    for argument in sys.argv[1:]:
        module = re.sub(r".*libkorv_|\.a$", "", argument)
        if module in OTHER_LIBRARIES:
            continue
        for name, replaceable in operations(argument, constructed).items():
            # What stands in headers comes again in the libraries above; it belongs where its class was first seen.
            home = homes.setdefault(name.split("::")[0], module)
            if not replaceable:
                missing.setdefault(home, set()).add(name)
    for module, names in missing.items():
        print(f"{module}: {len(names)} operations without a HOTFIX line")
        print("\n".join("  " + name for name in sorted(names)))
    sys.exit(bool(missing))


if __name__ == "__main__":
    main()
