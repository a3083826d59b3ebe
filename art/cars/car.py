"""What a car is: its measures, and the checks that they can make one.

x is measured forward from the middle of the wheelbase, y to the side, z up from the road; metres."""
from dataclasses import dataclass, fields, replace

RIMS = ("five", "six", "seven", "ten", "twin", "star", "steel", "disc", "wire", "aero")
EXTRAS = ("rails", "rack", "spare", "visor", "wing", "tall wing", "lip", "scoop", "louvres", "spats", "post", "boards",
          "hoops", "cage", "pipes", "side pipes", "exhaust stack", "bull bar", "snorkel", "spots", "taxi", "beacons",
          "cone", "surf", "cases", "flags")


@dataclass(frozen=True)
class Lamp:
    y: float
    z: float
    wide: float                                       # half of its width, and of its height
    high: float
    square: float = 2                                 # 2 is an ellipse, 6 nearly a box
    slant: float = 0                                  # how much its outer end rises
    swell: float = 0                                  # how much taller the outer end is


@dataclass(frozen=True)
class Grille:
    z: float
    wide: float
    high: float
    square: float = 7
    frame: str = "trim"
    bars: int = 0                                     # that lie; below 0, that stand
    smile: float = 0                                  # how far its ends rise
    fill: str = "grille"                              # "chrome" makes it a bright line


@dataclass(frozen=True)
class Car:
    name: str = ""
    year: int = 2000                                  # decides on bright work and the cabin
    wheelbase: float = 2.45
    nose: float = .68                                 # overhang ahead of the front axle
    tail: float = .62                                 # overhang behind the rear axle
    width: float = 1.72
    sill: float = .20                                 # lower edge of the metal
    wheel: float = .325                               # radius of the tyre
    tyre: float = .20                                 # its width
    rim: tuple = ("five", .70)                        # design, and its share of the tyre's radius

    # The body in the side view.
    shoulder: tuple = (.76, .95, .98, .95)            # its height at the nose, screen, rear window, tail
    screen: tuple = (.84, .20)                        # x of the windscreen's foot and of its top
    back: tuple = (-1.20, -1.66)                      # x of the rear window's top and of its foot
    roof: tuple = (1.42, 1.40)                        # height, front and rear
    dome: float = .035                                # how far the roof rises between them
    haunch: float = .012                              # how far the shoulder rises over the wheels
    face: tuple = ((0, .050), (.15, .020), (.40, 0), (.55, .012), (.75, .035), (.90, .070), (1, .10))
    stern: tuple = ((0, .050), (.15, .020), (.40, 0), (.52, .020), (.80, .034), (1, .070))

    # Across.
    section: tuple = ((0, .045), (.12, .024), (.35, .008), (.62, 0), (.82, .008), (1, .030))
    ledge: float = .09                                # how far the glass stands inside the widest point
    tumble: float = .24                               # how much the cabin leans in
    waist: float = .020                               # how much it narrows towards its ends
    taper: tuple = (.035, .035)                       # how far the sides draw in towards nose and tail
    bow: tuple = (.13, .09)                           # how far nose and tail curve back at the sides
    back_bow: float = .06                             # how far the rear window does
    corner: tuple = (.32, .30)                        # softness of the corners of nose and tail
    edge: float = .16                                 # softness of the shoulder
    crown: float = .03                                # how far the bonnet rises in the middle
    arch: float = .050                                # air between tyre and arch
    flare: float = .004                               # how far the arches stand out
    wing: float = .11                                 # how wide the raised rim of metal round a wheel is

    # Panels and windows.
    hood: float = .72                                 # height of the bonnet's front edge
    bumper: tuple = (.52, .58)                        # height of the upper edge of each bumper
    clad: float = 0                                   # below this height, and round the wheels, dark plastic
    hatch: bool = True                                # the rear window opens with the boot
    bed: float = 0                                    # height of a pick-up's floor
    track: bool = False                               # a sliding door's rail
    brow: float = .05                                 # metal above the rear window
    frame: float = .065                               # and beside it
    rail: float = .040                                # metal above the side windows
    belt: float = .030                                # from the shoulder up to the glass
    pillars: tuple = ((-.30, -.34), (-1.12, -1.00))   # x of each pillar between side windows, below and above
    panes: str = "ww-"                                # what is between pillars: w window, - metal
    post: float = .05                                 # width of those pillars
    door: float = .62                                 # x of the first door's front edge
    doors: int = 1
    handle: float = .115                              # from the shoulder down to the door handle
    seats: tuple = (-.02, -.82)                       # x of each row
    rows: tuple = (.10, .30, .55, .75, .92)           # where the mesh of the sides has lines, sill 0, shoulder 1

    # The face and the tail.
    lamp: Lamp = Lamp(.56, .62, .130, .110)
    collar: str = "chrome"                            # round the head lamps
    markers: tuple = ()                               # y, z, half width, half height of small lamps
    grilles: tuple = (Grille(.50, .32, .050, 7, "chrome", 1),)
    tail_lamp: Lamp = Lamp(.66, .80, .075, .115, 3.2)
    tail_lamps: int = 1                               # on each side
    head_lamps: int = 1                               # on each side
    badge: tuple = (.66, .86)                         # height in front and behind
    plate: tuple = (.36, .66)
    forehead: float = 0                               # metal above the face, where a nose is as tall as a bus

    # Decades, makes and jokes.
    extras: tuple = ()
    cloth: str = "seat"                               # what the seats are covered with
    blades: str = ""                                  # "chrome" or "trim": bumpers that stand off the body
    second: str = ""                                  # a second colour, for the roof alone
    split: float = 0                                  # or for all above this height
    stripes: tuple = ()                               # or for stripes from nose to tail, as shares of half the width
    panel: tuple = ()                                 # paint, from, to as shares of the flanks' height, x where it ends
    strips: tuple = ()                                # along the flanks: paint, share, half height, depth, from, to
    inlets: tuple = ()                                # air for an engine behind: x, z, half length, half height, squareness
    bands: tuple = ()                                 # of light: view, y, z, half width, half height, square, paint
    fins: float = 0                                   # their height
    whitewall: bool = False
    open: bool = False                                # no roof
    apron: float = .07                                # metal below the rear window
    bulge: tuple = (.10, .10)                         # how round windscreen and rear window are in the side view

    def like(self, name, long=1.0, high=1.0, wide=1.0, **changes):
        """Another car of this kind: longer, higher or wider by a factor, and with changes of its own."""
        def lamp(old):
            return replace(old, y=old.y * wide, z=up(old.z))

        def up(z):
            return self.sill + (z - self.sill) * high if z else z
        scaled = {k: getattr(self, k) * long for k in ("wheelbase", "nose", "tail", "door")}
        scaled |= {k: tuple(x * long for x in getattr(self, k)) for k in ("screen", "back", "seats")}
        scaled |= {k: tuple(up(z) for z in getattr(self, k)) for k in ("shoulder", "roof", "bumper", "badge", "plate")}
        scaled |= {k: up(getattr(self, k)) for k in ("hood", "bed", "clad")}
        return replace(self, **{
            "name": name, "width": self.width * wide, **scaled,
            "pillars": tuple((a * long, b * long) for a, b in self.pillars),
            "lamp": lamp(self.lamp), "tail_lamp": lamp(self.tail_lamp),
            "markers": tuple((y * wide, up(z), w, h) for y, z, w, h in self.markers),
            "grilles": tuple(replace(g, z=up(g.z), wide=g.wide * wide) for g in self.grilles),
            "inlets": tuple((x * long, up(z), *rest) for x, z, *rest in self.inlets), **changes})

    def check(self):
        """Refuse numbers that can't make a car."""
        faults = [text for text, good in self.checks() if not good]
        if faults:
            raise ValueError("%s can't be built:\n  %s" % (self.name, "\n  ".join(faults)))

    def checks(self):
        """What must hold, each as (what is wrong otherwise, whether it holds)."""
        half, reach = self.wheelbase / 2, self.wheel + self.arch
        front, rear = half + self.nose, -half - self.tail
        for field in fields(self):
            value = getattr(self, field.name)
            if field.type is tuple and not isinstance(value, tuple):
                yield "%s must be a tuple" % field.name, False
                return
        yield "wheelbase: the wheels would touch each other", self.wheelbase > 2 * reach + .6
        yield "nose: the bumper needs .12 ahead of the front wheel's arch", self.nose > reach + .12
        yield "tail: the bumper needs .10 behind the rear wheel's arch", self.tail > reach + .10
        yield "sill: it must lie between .08 and the hub of the wheel", .08 <= self.sill < self.wheel + .03
        yield "width: must be from 1.4 to 2.1", 1.4 <= self.width <= 2.1
        yield "tyre: must be from .14 to .32 wide", .14 <= self.tyre <= .32
        for k, name in ((0, "front"), (1, "rear")):
            share = self.nose / (front - self.screen[0]) if k == 0 else 1
            at = self.shoulder[0] + (self.shoulder[1] - self.shoulder[0]) * share if k == 0 else self.shoulder[2]
            yield ("shoulder: it runs %.2f above the %s wheel's arch, and needs .06: raise it or shrink the wheel"
                   % (at + self.haunch - self.wheel - reach, name)), at + self.haunch > self.wheel + reach + .06
        yield "roof: it must stand at least .20 above the shoulder", min(self.roof) > max(self.shoulder) + .20
        yield "screen: its foot must be .15 to 1.2 ahead of its top", .15 < self.screen[0] - self.screen[1] < 1.2
        yield "screen: its foot must lie behind the nose by .35", self.screen[0] < front - .35
        yield "back: its top must lie ahead of its foot", self.back[0] > self.back[1] + .04
        yield "back: its foot must lie .06 ahead of the tail's end", self.back[1] > rear + .06
        yield "roof: screen and back leave less than .40 of it", self.screen[1] - self.back[0] > .40
        stops = [self.screen[1]] + [p[1] for p in self.pillars]
        yield "pillars: they must follow each other from front to rear, .10 apart", all(
            a - b >= .10 for a, b in zip(stops, stops[1:])) and all(
            a[0] - b[0] >= .10 for a, b in zip(self.pillars, self.pillars[1:]))
        yield "panes: one letter for each space between pillars: %d" % (len(self.pillars) + 1), (
            len(self.panes) == len(self.pillars) + 1 and set(self.panes) <= set("w-"))
        yield "doors: 1 or 2, and each needs a pillar behind it", 1 <= self.doors <= min(2, len(self.pillars))
        if self.pillars:
            yield "door: must begin .5 ahead of the first pillar", self.door - self.pillars[0][0] >= .5
        yield "door: must begin behind the windscreen's foot", self.door < self.screen[0]
        yield "rim: one of %s, from .5 to .8 of the tyre" % ", ".join(RIMS), self.rim[0] in RIMS and .5 <= self.rim[1] <= .8
        yield "extras: know only %s" % ", ".join(EXTRAS), set(self.extras) <= set(EXTRAS)
        for lamp, name, top in ((self.lamp, "lamp", self.shoulder[0]), (self.tail_lamp, "tail_lamp", self.shoulder[3])):
            yield "%s: it must lie between sill and shoulder" % name, (
                self.sill + .05 < lamp.z - lamp.high and lamp.z + lamp.high < top + .03)
            yield "%s: it must lie within the car's width" % name, lamp.wide < lamp.y < self.width / 2 - .02
        yield "bed: its floor must lie between sill and shoulder", (
            not self.bed or self.sill + .1 < self.bed < self.shoulder[2] - .15)
