"""Shared by all generators: reading the lists, reporting mistakes in them and writing C++ files."""

import pathlib
import sys

SCHEMA = pathlib.Path(__file__).parent


class Mistake(Exception):
    """A list has an invalid line."""


class Line:
    """One line of a list, with its position for error messages."""

    def __init__(self, path, number, text):
        self.where = f"{path.relative_to(SCHEMA.parent)}:{number}"
        self.indented = text[:1] == "\t"
        self.text = text.strip()

    def mistake(self, what):
        return Mistake(f"{self.where}: {what}: {self.text}")


def lines(name):
    """The lines of schema/<name>, without blank lines and comments."""
    path = SCHEMA / name
    for number, text in enumerate(path.read_text("utf-8").splitlines(), 1):
        if text.strip() and not text.lstrip().startswith("#"):
            yield Line(path, number, text)


def generated_from(*lists):
    """The first line of a generated file."""
    return f"// Generated from {' and '.join('schema/' + name for name in lists)}: edit the list, not this file.\n"


def accessor(prefix, name):
    """get + user_id1 = getUser_id1"""
    return prefix + name[0].upper() + name[1:]


def member(kind, accessor, name, initial=""):
    """A public member with the functions that read and change it."""
    is_small = kind in ("int", "std::int64_t", "double", "bool")
    passed = kind if is_small else f"const {kind}&"
    return f"""
	{passed} get{accessor}() const {{ return {name}; }}
	void set{accessor}({kind} to) {{ {name} = {"to" if is_small else "std::move(to)"}; }}
	{kind} {name}{initial or (" = {}" if is_small else "")};
"""


def literal(text):
    return '"' + text.replace("\\", "\\\\").replace('"', '\\"').replace("\n", "\\n") + '"'


class Output:
    """Writes generated files. An unchanged file keeps its timestamp, so nothing that includes it is rebuilt."""

    def __init__(self, folder):
        self.folder = pathlib.Path(folder)
        self.written = set()

    def write(self, name, text):
        path = self.folder / name
        self.written.add(path)
        if not path.exists() or path.read_text("utf-8") != text:
            path.parent.mkdir(parents=True, exist_ok=True)
            path.write_text(text, "utf-8")

    def remove_others(self):
        for path in self.folder.rglob("*"):
            if path.is_file() and path not in self.written:
                path.unlink()


def run(generators):
    output = Output(sys.argv[1])
    try:
        for generate in generators:
            generate(output)
    except Mistake as mistake:
        sys.exit(str(mistake))
    output.remove_others()
