"""Fails if the practice server, or a rule that it shares with the client, includes screens or the client's model.

These know the one player who sits in front of the client, so a server that used them would give others wrong answers.
The only argument is the folder of the generated headers.
"""

import pathlib
import re
import sys

ROOT = pathlib.Path(__file__).parent.parent
CHECKED = ("practice", "src/kq/rules")
FORBIDDEN = ("kq/layer/", "kq/scene/", "kq/component/", "kq/interact/")


def included_by(file, folders):
    """Yields names and files, without those of libraries."""
    for name in re.findall(r'^\s*#\s*include\s*["<](.+)[">]', file.read_text(), re.MULTILINE):
        found = next((folder / name for folder in folders if (folder / name).is_file()), None)
        if found:
            yield name, found


def main():
    folders = (ROOT, ROOT / "src", pathlib.Path(sys.argv[1]))
    files = [file for folder in CHECKED for file in (ROOT / folder).rglob("*") if file.suffix in (".cpp", ".h")]
    ways = {file: str(file.relative_to(ROOT)) for file in files}  # {a file: how the server gets to it}
    mistakes = []
    for file in files:  # grows while new headers are found
        for name, header in included_by(file, folders):
            if header not in ways:
                ways[header] = f"{ways[file]} -> {name}"
                if name.startswith(FORBIDDEN):
                    mistakes.append(ways[header])
                else:
                    files.append(header)
    for mistake in mistakes:
        print("the practice server must not include this:", mistake, file=sys.stderr)
    return bool(mistakes)


sys.exit(main())
