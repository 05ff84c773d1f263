#!/usr/bin/env python3
"""Tells editors how each source is compiled: writes compile_commands.json for clangd-19 and its like.

  ./run && tools/editor.py

The build compiles several sources as one, and has no command for any of them; each gets that of its batch.
"""
import json
import re
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
BUILD = ROOT / "build/run"

found = []
for entry in json.loads((BUILD / "compile_commands.json").read_text()):
    # Editors read no precompiled header, but the one that it was made from.
    command = re.sub(r"-Xclang -include-pch -Xclang (\S+)\.pch", r"-include \1", entry["command"])
    command = command.replace(f" -c {entry['file']}", " -c")
    batch = Path(entry["file"])
    sources = [batch]
    if batch.is_relative_to(BUILD / "batches"):
        sources = [ROOT / name for name in re.findall(r'^#include "(.+)"', batch.read_text(), re.M)]
    found += [{"directory": entry["directory"], "file": str(file), "command": f"{command} {file}"} for file in sources]
(ROOT / "compile_commands.json").write_text(json.dumps(found, indent=1))
print(f"compile_commands.json names {len(found)} sources")
