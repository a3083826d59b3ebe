"""How doors, drawers and cupboards move: the clips that every place shares.

    blender -b -P art/town/doors.py        writes assets/models/places/doors.glb

A clip moves the child of the object that stands for the door: "Leaf" turns about its hinge, "Pane0" to "Pane5" slide
behind the glass beside them, a drawer's "Tray" comes out, an old paper's "Sheet" swings from
its nail.
"""
import os
import sys

sys.path.insert(0, os.path.join(os.path.dirname(os.path.realpath(__file__)), ".."))
import clips  # noqa: E402

SLIDES = (-2.7, 2.7, -5.35, 5.35, -2.7, 2.7)          # metres, as dealerships.py has them


def turn(degrees, seconds):
    """Opens with a swing, and comes to rest softly."""
    times, angles = clips.smooth([(0, (0, 0, 0)), (seconds, (0, 0, degrees))])
    return times, None, angles


def slide(x, y, seconds):
    times, places = clips.smooth([(0, (0, 0, 0)), (seconds, (x, y, 0))])
    return times, places, None


def back(moves):
    """The same way in the other direction."""
    return {name: (times, places and places[::-1], angles and angles[::-1]) for name, (times, places, angles) in moves.items()}


def main():
    gates = {"Leaf": turn(95, 1.1)}
    gates.update({"Pane%d" % k: slide(x, 0, 1.6) for k, x in enumerate(SLIDES)})
    drawer = {"Tray": slide(0, -.36, .6)}
    paper = clips.smooth([(0, (0, 0, 0)), (.3, (0, 14, 0)), (.55, (0, -10, 0)), (.8, (0, 12, 0)), (1.1, (0, 5, 0))])
    clips.write("places/doors.glb", {
        "Dealershipdoor": gates, "DealershipDoorClose": back(gates),
        "Custom_Animation_DoorLeft_Open": {"Leaf": turn(95, .9)}, "Custom_Animation_DoorRight_Open": {"Leaf": turn(-95, .9)},
        "DrawerOpen": drawer, "DrawerClose": back(drawer), "Open": {"Leaf": turn(105, .9)},
        "PaperLoosen": {"Sheet": (paper[0], None, paper[1])}})


if __name__ == "__main__":
    main()
