#!/usr/bin/env python3
"""Tells editors how each source is compiled: writes compile_commands.json for clangd-19 and its like.

  ./run && tools/editor.py
"""
import json
import re
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
BUILD = ROOT / "build/run"


def commands():
    """All sources. The build compiles several as one, and has no command for any of them; each gets that of its batch."""
    for entry in json.loads((BUILD / "compile_commands.json").read_text()):
        batch = Path(entry["file"])
        sources = [batch]
        if batch.is_relative_to(BUILD / "batches"):
            sources = [ROOT / name for name in re.findall(r'^#include "(.+)"', batch.read_text(), re.M)]
        for source in sources:
            yield source, entry["command"].replace(f" -c {batch}", f" -c {source}")


def main():
    # Editors read no precompiled header, but the one that it was made from.
    found = [{"directory": str(BUILD), "file": str(source),
              "command": re.sub(r"-Xclang -include-pch -Xclang (\S+)\.pch", r"-include \1", command)}
             for source, command in commands()]
    (ROOT / "compile_commands.json").write_text(json.dumps(found, indent=1))
    print(f"compile_commands.json names {len(found)} sources")


if __name__ == "__main__":
    main()
