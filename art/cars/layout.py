"""Where each side of a car lies in the textures that all cars share: prints, rust and dirt.

Five views of the car, all at one scale and none mirrored.  A picture of the layout is
assets/textures/cars/UvGuide.png.
"""
METRES = 7.2        # that the whole picture is wide and high

# view: lower left corner in metres, size, and which way right and up run on the car (x, y, z)
VIEWS = {
    "left": ((0, 0), (5.2, 2.1), lambda p: (2.6 - p[0], p[2])),
    "top": ((0, 2.1), (5.2, 2.0), lambda p: (2.6 - p[0], 1.0 - p[1])),
    "right": ((0, 4.1), (5.2, 2.1), lambda p: (2.6 + p[0], p[2])),
    "front": ((5.2, 0), (2.0, 2.1), lambda p: (1.0 + p[1], p[2])),
    "rear": ((5.2, 4.1), (2.0, 2.1), lambda p: (1.0 - p[1], p[2])),
}


def uv(view, p):
    (x, y), _, lay = VIEWS[view]
    right, up = lay(p)
    return (x + right) / METRES, (y + up) / METRES
