"""Everything that an entry may ask for under `extras`."""
import outside
import roofload
import rough
import speed

# name: who builds it, and whether it still tells a car at 25 metres, and at 60
EXTRAS = {
    "rails": (roofload.rails, False, False), "rack": (roofload.rack, True, False), "cases": (roofload.cases, True, True),
    "surf": (roofload.surf, True, True), "cone": (roofload.cone, True, True), "taxi": (roofload.taxi, True, True),
    "beacons": (roofload.beacons, True, True), "spots": (roofload.spots, False, False), "flags": (roofload.flags, False,
                                                                                                  False),
    "post": (roofload.post, False, False),
    "spare": (rough.spare, True, False), "bull bar": (rough.bull_bar, True, False), "cage": (rough.cage, True, True),
    "boards": (rough.boards, False, False), "snorkel": (rough.snorkel, False, False),
    "exhaust stack": (rough.exhaust_stack, False, False),
    "visor": (outside.visor, False, False), "wing": (speed.wing, True, True), "tall wing": (speed.tall_wing, True, True),
    "lip": (speed.lip, True, False), "scoop": (speed.scoop, False, False), "louvres": (speed.louvres, False, False),
    "spats": (speed.spats, True, True), "pipes": (speed.pipes, False, False), "side pipes": (speed.side_pipes, False, False),
    "hoops": (speed.hoops, False, False),
}


def extras(shell, trim, paint):
    for name in shell.car.extras:
        make, *afar = EXTRAS[name]
        if shell.detail == 2 or afar[1 - shell.detail]:
            make(shell, trim, paint)
    if shell.car.fins:
        speed.fins(shell, trim, paint)
