#!/usr/bin/env python3
"""Compiles each source by itself, and prints what lacks an include: in a batch it may live on those of its neighbours.

  ./run && tools/apart.py [WORD]     # only sources whose path holds the word; all of them take some minutes
"""
import re
import shlex
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor
from os import cpu_count

from editor import BUILD, ROOT, commands


def first_error(command):
    command = re.sub(r" -o \S+", " -fsyntax-only -w", command)
    done = subprocess.run(shlex.split(command), cwd=BUILD, capture_output=True, text=True)
    return done.returncode and next(line for line in done.stderr.splitlines() if "error: " in line)


def main():
    word = "".join(sys.argv[1:])
    targets = subprocess.run(["ninja", "-C", BUILD, "-t", "targets", "all"], capture_output=True, text=True, check=True)
    headers = re.findall(r"^(\S+\.(?:pb\.h|pch)):", targets.stdout, re.M)
    subprocess.run(["ninja", "-C", BUILD, "--quiet", *headers], check=True)
    found = {source: command for source, command in commands()
             if not source.is_relative_to(BUILD) and word in str(source.relative_to(ROOT))}
    with ThreadPoolExecutor(cpu_count()) as pool:
        errors = [error for error in pool.map(first_error, found.values()) if error]
    print(*errors, f"{len(found)} sources, {len(errors)} that lack something", sep="\n")
    sys.exit(bool(errors))


if __name__ == "__main__":
    main()
