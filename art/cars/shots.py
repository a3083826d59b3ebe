"""Pictures that the game itself takes, so they show exactly what players get. Needs the Debian package python3-pil, and a
built game."""
import os
import sqlite3
import subprocess
import tempfile

from PIL import Image

ROOT = os.path.normpath(os.path.join(os.path.dirname(os.path.realpath(__file__)), "..", ".."))
ASSETS = os.path.join(ROOT, "assets")


def take(folder, name, text, size, keys, *options):
    """The picture of a template or scene with this text, in a game whose save has these keys."""
    asset = os.path.join(ASSETS, folder, name + ".xml")
    with tempfile.TemporaryDirectory() as place:
        save, picture = os.path.join(place, "save"), os.path.join(place, "picture.png")
        store = sqlite3.connect(save)
        store.execute("PRAGMA user_version = 1")
        store.execute("CREATE TABLE prefs (key TEXT PRIMARY KEY, value ANY) STRICT, WITHOUT ROWID")
        store.executemany("INSERT INTO prefs VALUES (?, ?)", keys.items())
        store.commit()
        store.close()
        with open(asset, "w") as file:
            file.write(text)
        try:
            subprocess.run([os.path.join(ROOT, "build", "release", "brassmeadow"), "--shot", name, picture, "--save", save,
                            "--size", "%dx%d" % size, "--quality", "2", *options],
                           cwd=ROOT, check=True, stdout=subprocess.DEVNULL, stderr=subprocess.DEVNULL)
        finally:
            os.remove(asset)
        return Image.open(picture).convert("RGBA")
