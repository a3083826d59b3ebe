"""The chart over the middle of a car: bumpers, bonnet, screens, roof, boot or bed."""
import numpy as np

from skin import Drawing, follow, inside, rounded

WIDE = .75          # metres that one unit across the band stands for while it is drawn flat


def pane(shell, low, high, frame):
    """A screen between two runs, with its frame at the sides."""
    wide = [np.linalg.norm(a - b) for a, b in zip(*shell.profile.at([low, high]))]
    edge = [(1 - frame / w) * WIDE for w in wide]
    ring = [np.array(v) for v in ((low, -edge[0]), (low, edge[0]), (high, edge[1]), (high, -edge[1]))]
    ring = rounded(ring, .07, 3) if shell.detail == 2 else ring
    return follow(ring + ring[:1], (.6, .4, .22)[shell.detail])[:-1]


def draw_band(shell):
    car, p, draw = shell.car, shell.profile, Drawing()
    runs = shell.stations
    for k, across in enumerate(shell.columns[:-1]):   # no points right beside a gap: they would make slivers
        gaps = [level[k] for level in shell.levels.values()]
        draw.line([(r, across * WIDE) for r in runs if min([1] + [abs(r - gap) for gap in gaps]) > .03])
    draw.line([(r, WIDE) for r in runs], places=list(p.at(runs)[1]))
    for r in (0, shell.end):
        draw.line([(r, a * WIDE) for a in shell.columns])

    screen = pane(shell, shell.cowl + .05, shell.header - .035, .050)
    back = pane(shell, shell.footer + car.brow, shell.deck - car.apron, car.frame)
    for ring in (screen, back):
        half = [q for q in ring if q[1] > 0]
        draw.line([(half[0][0], 0)] + half + [(half[-1][0], 0)])
    scuttle = [(shell.cowl - .10, 0), (shell.cowl - .07, .88 * WIDE), (shell.cowl + .05, .93 * WIDE), (shell.cowl + .05, 0)]
    draw.line(scuttle[:-1])
    for name, level in shell.levels.items():
        draw.line([(r, a * WIDE) for r, a in zip(level, shell.columns)], "gap" if name in ("front", "rear") else "")
    for r in shell.roof or ():
        draw.line([(r, a * WIDE) for a in shell.columns])
    for across in {a for pair in car.stripes for a in pair if a} if shell.detail else ():
        draw.line([(r, across * WIDE) for r in runs])
    bed = [(shell.deck + .06, 0), (shell.deck + .06, .88 * WIDE), (shell.rump - .10, .88 * WIDE), (shell.rump - .10, 0)]
    if car.bed:
        draw.line(bed)
    if shell.detail == 2:
        if not car.bed:                               # light bends in the crease below the rear window
            draw.line([(shell.deck - min(.02, car.apron / 4), a * WIDE) for a in shell.columns[:-1]])
        draw_lids(shell, draw)

    points, triangles, tags, place = draw.mesh()
    middles = points[triangles].mean(1)
    where = p.lay(points[:, 0], points[:, 1] / WIDE)
    where[points[:, 1] < 1e-5, 1] = 0
    for i, q in place.items():
        where[i] = q
    kinds = np.full(len(triangles), "paint", object)
    if car.clad and shell.detail:
        kinds[where[triangles].mean(1)[:, 2] < car.clad] = "trim"
    if car.year >= 1980:                              # older cars are painted up to the glass
        kinds[inside(scuttle, middles)] = "trim"
    for ring in (screen, back):
        kinds[inside(ring, middles)] = "glass"
    kinds[(kinds == "paint") & second_colour(shell, middles, where[triangles].mean(1))] = "second"
    if car.open:
        kinds[(middles[:, 0] > shell.roof[0]) & (middles[:, 0] < shell.roof[1])] = None
    if car.bed:                                       # from afar a dark lid will do
        kinds[inside(bed, middles)] = None if shell.detail == 2 else "trim"
    areas = np.where(middles[:, 0] < shell.brow, "front", np.where(middles[:, 0] > shell.rump, "rear", "top"))
    shell.metal.add(where, triangles, kinds, areas, tags, shell.surface.normal)


def second_colour(shell, flat, where):
    """Which faces wear it: stripes, all above a height, or the roof."""
    car, across = shell.car, flat[:, 1] / WIDE
    if not car.second:
        return np.zeros(len(flat), bool)
    if car.stripes:
        return np.any([(across > a) & (across < b) for a, b in car.stripes], 0) & (shell.detail > 0)
    if car.split:
        return where[:, 2] > car.split
    return (flat[:, 0] > shell.roof[0]) & (flat[:, 0] < shell.roof[1])


def draw_lids(shell, draw):
    """The gaps round bonnet and boot."""
    car, nose, low = shell.car, shell.profile.run_at_z(shell.car.hood), shell.levels["rear"][0]
    hood = [(nose, 0), (nose + .02, .78), (nose + .26, .88), (shell.cowl - .07, .88)]
    if car.bed:
        lid = [(shell.rump - .10, .88), (low, .88)]
    elif car.hatch:
        lid = [(shell.footer + .012, 0), (shell.footer + .012, .88), (low, .88)]
    else:
        lid = [(shell.deck + .03, 0), (shell.deck + .05, .88), (shell.rump, .88), (low, .62)]
    for line in (hood, lid):                          # their sides run on a column, which keeps the mesh clean
        line = [(r, a * WIDE) for r, a in line]
        for a, b in zip(line, line[1:]):
            draw.line((a, b) if a[1] == b[1] else follow((a, b)), "gap")


def bed_rim(shell):
    """The left half of the edge of a pick-up's bed, from the middle of its front to the middle of its rear."""
    runs = np.linspace(shell.deck + .06, shell.rump - .10, 5)
    runs = np.concatenate([runs[:1], runs, runs[-1:]])
    return shell.profile.lay(runs, np.array([0] + [.88] * 5 + [0]))
