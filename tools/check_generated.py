#!/usr/bin/env python3
"""Fails if a generated file in app/ is not what its script writes: somebody has edited it by hand, or has changed the
script without running it again."""

import filecmp
import pathlib
import shutil
import subprocess
import sys
import tempfile

ROOT = pathlib.Path(__file__).parent.parent
# In the order in which they read each other's files. The pictures are left out: their bytes depend on the version of
# the program that draws them.
SCRIPTS = ["design_tables", "fights", "maps", "city", "stages", "voices"]


def main():
    with tempfile.TemporaryDirectory() as folder:
        copy = pathlib.Path(folder)
        for part in ("app", "schema", "tools"):
            shutil.copytree(ROOT / part, copy / part)
        for script in SCRIPTS:
            subprocess.run([sys.executable, "-B", copy / "tools" / f"{script}.py"], check=True, stdout=subprocess.DEVNULL)
        files = [file.relative_to(copy) for file in (copy / "app").rglob("*") if file.is_file()]
        _, changed, new = filecmp.cmpfiles(ROOT, copy, files, shallow=False)
    for file in sorted(changed + new):
        print(f"{file} differs from what the scripts in tools/ write")
    return bool(changed + new)


if __name__ == "__main__":
    sys.exit(main())
