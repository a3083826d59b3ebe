"""What people wear: whole garments, made of the parts in body.py and of things laid on them.

A person's `wears` names these functions.
"""
from math import cos, pi, radians, sin

from mathutils import Vector

from body import COLUMNS, bare_legs, between, hip_weights, skirt, trousers, trunk  # noqa: F401 (worn by name)
from figure import FRONT, UP, Surface

TUCKED = ("shirt", "overall")                    # go under the belt
OVER = ("apron", "bag")                          # are laid over the rest


# --- laid on ----------------------------------------------------------------------------------

def strip(fig, surface, path, half, out, colour):
    """A band along guiding points near the surface; `half` is half its width."""
    edges = []
    for k, p in enumerate(path):
        way = Vector(path[min(k + 1, len(path) - 1)]) - Vector(path[max(k - 1, 0)])
        place, normal, _, _ = surface.tree.find_nearest(Vector(p))
        side = normal.cross(way).normalized() * half
        edges.append((surface.near(place - side, out), surface.near(place + side, out), normal))
    for (a, b, n), (c, d, _) in zip(edges, edges[1:]):
        fig.face((a, b, d, c), colour, n)


def own_shade(fig, ids):
    """What lies on but stands off shows its own slant, and a shadow along the edge."""
    for i in ids:
        fig.given.pop(i)
        fig.open[i] = .5


def collar(fig, m, surface, colour):
    """Turned down round the neck, open in front, with two tips."""
    for s in (1, -1):
        edge = []
        for a, z, x, y, low in ((14, 1.390, .046, -.10, 1.338), (46, 1.408, .080, -.07, 1.378),
                                (90, 1.424, .086, .005, 1.404), (136, 1.430, .062, .065, 1.404),
                                (180, 1.432, 0, .085, 1.400)):
            a = radians(a)
            stand = Vector((s * (m.neck + .005) * sin(a), .014 - (m.neck + .005) * cos(a), z))
            edge.append((fig.point(stand, between("UpperChest", "Neck", .5)), surface.near((s * x, y, low), .009)))
        own_shade(fig, [i for _, i in edge])
        for (a, b), (c, d) in zip(edge, edge[1:]):
            fig.face((a, b, d, c), colour, fig.middle((b, d)) - Vector((0, .01, 1.35)))


def buttons(fig, surface, heights):
    for z in heights:
        corners = [surface.front(x, z + y, .0035) for x, y in ((-.006, 0), (0, -.006), (.006, 0), (0, .006))]
        fig.face(corners, "button", FRONT)


# --- the wardrobe -----------------------------------------------------------------------------

def pullover(fig, m, colour):
    trunk(fig, m, colour)


def tee(fig, m, colour):
    trunk(fig, m, colour, "short")


def shirt(fig, m, colour):
    trunk(fig, m, colour)
    if not fig.far:
        surface = Surface(fig)
        collar(fig, m, surface, colour)
        buttons(fig, surface, (1.32, 1.24, 1.16, 1.08))


def jacket(fig, m, colour):
    """Open over something white, with lapels."""
    trunk(fig, m, colour, hem=.79)
    surface = Surface(fig)
    rows = [[surface.front(x * wide, z, .004) for x in (-1, 0, 1)]
            for z, wide in ((1.386, .048), (1.325, .040), (1.245, .030), (1.160, .018), (1.075, .003))]
    for a, b in zip(rows, rows[1:]):
        for k in range(2):
            fig.face((a[k], a[k + 1], b[k + 1], b[k]), "white cloth", FRONT)
    if fig.far:
        return
    for s in (1, -1):                                # lapels
        outer = [surface.front(s * x, z, .010) for x, z in ((.078, 1.386), (.092, 1.305), (.066, 1.235), (.030, 1.140))]
        inner = [surface.front(s * x, z, .008) for x, z in ((.046, 1.384), (.038, 1.305), (.028, 1.235), (.004, 1.070))]
        own_shade(fig, outer)
        for k in range(3):
            fig.face((outer[k], outer[k + 1], inner[k + 1], inner[k]), colour, FRONT)
    collar(fig, m, surface, colour)
    buttons(fig, surface, (1.04, .95))


def dress(fig, m, colour):
    trunk(fig, m, colour, "short", skirt=[(.47, .052), (.62, .034), (.78, .014), (.915, -.010)])
    bare_legs(fig, m)


def overall(fig, m, colour):
    """One piece for dirty work: zip, collar, badge and belt."""
    trunk(fig, m, colour)
    if not fig.far:
        surface = Surface(fig)
        collar(fig, m, surface, colour)
        strip(fig, surface, [(0, -.15, z) for z in (1.37, 1.325, 1.255, 1.165, 1.04, 1.00)], .005, .004, "zip")
        strip(fig, surface, [(x, -.15, 1.245) for x in (.045, .063, .081, .099)], .019, .004, "badge")
    trousers(fig, m, colour)


def apron(fig, m, surface, colour):
    """Over a shirt: a bib, a lap, and straps that go under the collar.  Its points lie over those of the trunk."""
    def over(k, z, out):
        a = 2 * pi * k / COLUMNS
        return surface.round(m.waist * sin(a), -m.belly * cos(a), z, out)
    bib, lap = [[over(k, z, .007) for k in (-1, 0, 1)] for z in (1.255, 1.165)], []
    for z, out in ((1.040, .008), (.965, .010), (.885, .010)):
        lap.append([over(k, z, out) for k in (-2, -1, 0, 1, 2)])
    edge = []
    for i in lap[-1]:                                # below the hips it hangs free
        p = fig.points[i].copy()
        p.x, p.y, p.z = p.x * 1.06, p.y - .022, .600
        edge.append(fig.point(p, hip_weights()(p)))
    rows = [bib[0], bib[1], lap[0][1:4]]
    for table in (rows, lap + [edge]):
        for a, b in zip(table, table[1:]):
            for k in range(len(a) - 1):
                fig.face((a[k], a[k + 1], b[k + 1], b[k]), colour, FRONT)
    for low, side in ((0, 0), (4, 2)):
        fig.face((bib[1][side], lap[0][low], lap[0][side + 1]), colour, FRONT)
    if fig.far:
        return
    x = abs(fig.points[bib[0][0]].x) - .010
    for s in (1, -1):
        strip(fig, surface, [(s * x, -.12, 1.250), (s * (x + .002), -.11, 1.300), (s * (x + .004), -.10, 1.352)],
              .009, .006, colour)
    string = [[over(k, z, .005) for k in range(2, 11)] for z in (1.050, 1.030)]
    for k in range(8):
        quad = (string[0][k], string[0][k + 1], string[1][k + 1], string[1][k])
        fig.face(quad, colour, fig.middle(quad) - Vector((0, 0, 1.04)))


def bag(fig, m, surface, colour):
    """On the left hip, its strap over the right shoulder."""
    strip(fig, surface, [(.150, -.06, .94), (.105, -.14, 1.03), (.058, -.14, 1.11), (.000, -.14, 1.20),
                         (-.045, -.12, 1.28), (-.070, -.09, 1.345), (-.080, -.05, 1.385), (-.084, .00, 1.41),
                         (-.080, .05, 1.395), (-.070, .10, 1.35), (-.010, .14, 1.20), (.060, .14, 1.10),
                         (.150, .07, .94)], .012, .011, "leather")
    centre, rings = Vector((m.hips + .040, .012, .858)), []
    for z, grow in ((-.090, .86), (-.075, 1), (.060, 1), (.078, .80)):
        rings.append([fig.point(centre + Vector((x * grow, y * grow, z)), {"Hips": .9, "LeftThigh": .1}) for x, y in
                      ((.036, -.085), (.036, .085), (.022, .100), (-.030, .100), (-.036, .085), (-.036, -.085),
                       (-.030, -.100), (.022, -.100))])
    fig.loft(rings, colour, far=(1, 2))
    fig.cap(rings[-1][::2] if fig.far else rings[-1], colour, UP)
    if not fig.far:
        fig.cap(rings[0], colour, -UP)
