"""Draws the hand that shows a newcomer where to tap: python3 art/interface/finger.py

Needs rsvg-convert, from Debian's librsvg2-bin. Writes assets/textures/Tutorial/TutorialFinger.png. Its fingertip lies
30 % from the left and 17 % from the top; the game adds outline and shadow.
"""
import pathlib
import subprocess

OUT = pathlib.Path(__file__).resolve().parents[2] / "assets" / "textures" / "Tutorial" / "TutorialFinger.png"
HAND = ("M36 12c9 0 15 6 15 15v38c4-6 19-6 21 3 5-6 18-4 19 5 6-4 17-1 17 9v26c0 24-14 34-38 34-17 0-27-7-35-21"
        "L14 92c-7-12 7-20 12-12V27c0-9 4-15 10-15Z")


def main():
    picture = (f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 150 150" width="256" height="256">'
               f'<defs><linearGradient id="skin" x2="0" y2="1"><stop stop-color="#fff"/><stop offset="1" stop-color="#e4ebf7"/>'
               f'</linearGradient></defs><g transform="translate(9 13)"><path d="{HAND}" fill="url(#skin)"/>'
               f'<path d="M51 65v16M72 68v13M91 73v11" stroke="#9eb3d6" stroke-width="4" stroke-linecap="round"/></g></svg>')
    OUT.parent.mkdir(exist_ok=True)
    subprocess.run(["rsvg-convert", "-o", OUT], input=picture.encode(), check=True)


if __name__ == "__main__":
    main()
