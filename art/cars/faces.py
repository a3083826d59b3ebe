"""The makes' faces: a make is known by its eyes and mouth, whatever they sit on.

Places and sizes are shares: across of the body's width, up of the way from the sill to the nose's shoulder
(for tail lamps to the tail's), so that one face fits a van as well as a roadster.
"""
from dataclasses import dataclass, replace

from car import Grille, Lamp


@dataclass(frozen=True)
class Face:
    lamp: Lamp
    tail_lamp: Lamp
    grilles: tuple
    collar: str = "chrome"
    head_lamps: int = 1                               # on each side
    tail_lamps: int = 1

    def on(self, car, keep=()):
        """The car with this face; what `keep` names stays the car's own."""
        wide, nose, tail = car.width, car.shoulder[0] - car.sill - car.forehead, car.shoulder[3] - car.sill

        def up(share, high=nose):
            return round(car.sill + share * high, 3)

        def place(part, high, room):                  # small things shrink less than the body does
            return dict(z=up(part.z, high), wide=round(part.wide * wide, 3), high=round(part.high * (high + room), 3))
        own = dict(
            lamp=replace(self.lamp, y=round(self.lamp.y * wide, 3), **place(self.lamp, nose, .18)),
            tail_lamp=replace(self.tail_lamp, y=round(self.tail_lamp.y * wide, 3), **place(self.tail_lamp, tail, .50)),
            grilles=tuple(replace(g, **place(g, nose, .18)) for g in self.grilles),
            collar=self.collar, head_lamps=self.head_lamps, tail_lamps=self.tail_lamps,
            badge=(up(.90 if self.collar == "chrome" else .93, nose + car.forehead), up(.88, tail)), bumper=(up(.46),
                                                                                                             up(.48, tail)),
            plate=(up(.20) + .02, up(.46 if car.bed or "spare" in car.extras else .52, tail)), hood=up(.93,
                                                                                                       nose + car.forehead))
        return replace(car, **{name: value for name, value in own.items() if name not in keep})


# By the year from which a make wore it. A single model may have its own.
FACES = {
    "Aldren": {
        1954: Face(lamp=Lamp(.38, .76, .057, .135), tail_lamp=Lamp(.42, .7, .026, .068, square=2.2),
            grilles=(Grille(.66, .25, .122, square=5, frame="chrome", bars=-13),)),
        1967: Face(lamp=Lamp(.39, .7, .071, .095, square=8), tail_lamp=Lamp(.43, .68, .024, .104, square=7),
            grilles=(Grille(.66, .16, .156, square=8, frame="chrome", bars=-11),)),
        2020: Face(lamp=Lamp(.41, .74, .051, .109, square=6, slant=.04), tail_lamp=Lamp(.43, .7, .023, .12, square=6),
            grilles=(Grille(.6, .2, .21, frame="chrome", bars=-13),), collar="trim"),
    },
    "Arden": {
        1985: Face(lamp=Lamp(.37, .78, .085, .055, square=8), tail_lamp=Lamp(.35, .74, .12, .036, square=8),
            grilles=()),
        2015: Face(lamp=Lamp(.34, .84, .105, .046, square=5, slant=.12, swell=.3),
            tail_lamp=Lamp(.34, .8, .114, .029, square=5, slant=.1),
            grilles=(Grille(.5, .21, .163, square=3.2, bars=3, smile=-.03),), collar="trim"),
        2024: Face(lamp=Lamp(.34, .84, .105, .046, square=5, slant=.12, swell=.3),
            tail_lamp=Lamp(.34, .8, .113, .029, square=5, slant=.1), grilles=(), collar="trim"),
    },
    "Bastion": {
        2005: Face(lamp=Lamp(.38, .74, .048, .109, square=5), tail_lamp=Lamp(.44, .56, .024, .056, square=8),
            grilles=(Grille(.74, .23, .115, square=9, bars=-9),), collar="trim"),
    },
    "Bolton": {
        1978: Face(lamp=Lamp(.4, .7, .06, .106, square=9), tail_lamp=Lamp(.43, .62, .026, .1, square=8),
            grilles=(Grille(.78, .25, .054, square=9, frame="chrome"), Grille(.58, .25, .054, square=9, frame="chrome"))),
        2000: Face(lamp=Lamp(.41, .72, .054, .136, square=6), tail_lamp=Lamp(.44, .66, .025, .116, square=6),
            grilles=(Grille(.8, .27, .068, frame="chrome"), Grille(.54, .27, .068, frame="chrome")), collar="trim"),
    },
    "Brennwald": {
        1942: Face(lamp=Lamp(.35, .74, .064, .151), tail_lamp=Lamp(.4, .66, .034, .08, square=3.5),
            grilles=(Grille(.73, .15, .03, square=8, frame="chrome", fill="chrome"),)),
        1998: Face(lamp=Lamp(.35, .74, .071, .136, square=2.3, slant=.06, swell=.1),
            tail_lamp=Lamp(.38, .76, .06, .064, square=3.2),
            grilles=(Grille(.34, .23, .062, square=6, bars=1), Grille(.74, .17, .032, square=8, frame="chrome",
                                                                      fill="chrome")),
            collar="trim"),
        2013: Face(lamp=Lamp(.35, .74, .071, .136, square=2.3, slant=.06, swell=.1),
            tail_lamp=Lamp(.38, .76, .06, .064, square=3.2),
            grilles=(Grille(.72, .18, .022, square=8, frame="chrome", fill="chrome"),), collar="trim"),
    },
    "Calder": {
        1959: Face(lamp=Lamp(.38, .78, .055, .132), tail_lamp=Lamp(.39, .62, .04, .056),
            grilles=(Grille(.66, .21, .089, square=3, frame="chrome", bars=-9),)),
        1969: Face(lamp=Lamp(.4, .74, .04, .095), tail_lamp=Lamp(.33, .76, .048, .04, square=8),
            grilles=(Grille(.7, .3, .103, square=9, bars=1),), collar="trim", tail_lamps=2, head_lamps=2),
        1972: Face(lamp=Lamp(.4, .7, .046, .109), tail_lamp=Lamp(.33, .76, .048, .04, square=8),
            grilles=(Grille(.7, .3, .103, square=9, bars=1),), collar="trim", tail_lamps=2),
        1991: Face(lamp=Lamp(.39, .76, .052, .084, square=3.5), tail_lamp=Lamp(.38, .78, .057, .04, square=7),
            grilles=(Grille(.74, .27, .068, square=8, bars=1), Grille(.34, .26, .082, square=6)), collar="trim",
            tail_lamps=2),
    },
    "Corvane": {
        2004: Face(lamp=Lamp(.35, .8, .047, .11), tail_lamp=Lamp(.35, .7, .028, .04),
            grilles=(Grille(.36, .14, .087, square=2.4),), collar="trim", tail_lamps=2),
    },
    "Dunewolf": {
        1993: Face(lamp=Lamp(.29, .78, .065, .154), tail_lamp=Lamp(.39, .66, .03, .041), grilles=()),
    },
    "Groovy": {
        1965: Face(lamp=Lamp(.36, .74, .068, .187), tail_lamp=Lamp(.42, .44, .026, .064, square=2.3),
            grilles=(Grille(.74, .12, .056, square=4, frame="chrome", smile=.03),)),
    },
    "Harlow": {
        1956: Face(lamp=Lamp(.38, .78, .052, .124), tail_lamp=Lamp(.4, .72, .026, .072, square=3),
            grilles=(Grille(.55, .21, .136, square=2.6, frame="chrome", bars=-9),), tail_lamps=2),
        2011: Face(lamp=Lamp(.38, .78, .06, .098, square=2.8, slant=.1, swell=.1),
            tail_lamp=Lamp(.41, .76, .024, .068, square=4),
            grilles=(Grille(.54, .23, .17, square=3, frame="chrome", bars=-7),), collar="trim", tail_lamps=2),
    },
    "Harlow Roadster 33": {
        2018: Face(lamp=Lamp(.37, .72, .051, .122), tail_lamp=Lamp(.4, .72, .025, .072, square=3),
            grilles=(Grille(.56, .095, .23, square=3, frame="chrome", bars=-7),), tail_lamps=2),
    },
    "Highmoor": {
        1972: Face(lamp=Lamp(.3, .74, .052, .125), tail_lamp=Lamp(.43, .56, .026, .048, square=6),
            grilles=(Grille(.72, .17, .109, square=9, bars=4),), collar="trim"),
        2011: Face(lamp=Lamp(.38, .76, .063, .089, square=7), tail_lamp=Lamp(.435, .7, .026, .096, square=7),
            grilles=(Grille(.76, .22, .082, square=8, bars=2),), collar="trim"),
    },
    "Kessler": {
        1967: Face(lamp=Lamp(.37, .74, .036, .146, square=4),
            tail_lamp=Lamp(.42, .62, .022, .068, square=4),
            grilles=(Grille(.72, .13, .021, square=8, frame="chrome", fill="chrome"),)),
        2020: Face(lamp=Lamp(.38, .76, .034, .159, square=4, swell=.1),
            tail_lamp=Lamp(.425, .72, .021, .083, square=4), grilles=(Grille(.26, .3, .06, square=6),),
            collar="trim"),
        2025: Face(lamp=Lamp(.38, .76, .034, .157, square=4, swell=.1),
            tail_lamp=Lamp(.425, .72, .021, .084, square=4), grilles=(Grille(.26, .3, .06, square=6),),
            collar="trim"),
    },
    "Kestra": {
        1970: Face(lamp=Lamp(.38, .74, .077, .09, square=7), tail_lamp=Lamp(.37, .74, .088, .05, square=7),
            grilles=(Grille(.74, .22, .071, frame="chrome", bars=2),)),
        1993: Face(lamp=Lamp(.36, .8, .071, .029, square=8), tail_lamp=Lamp(.27, .78, .204, .032, square=7),
            grilles=(Grille(.36, .2, .06, square=4),)),
        1996: Face(lamp=Lamp(.34, .74, .099, .067, square=3, slant=.24, swell=.35),
            tail_lamp=Lamp(.36, .76, .091, .039, square=3, slant=.22, swell=.3),
            grilles=(Grille(.36, .25, .082, square=4, bars=2, smile=.035),), collar="trim"),
    },
    "Lucetta": {
        1966: Face(lamp=Lamp(.35, .72, .067, .159), tail_lamp=Lamp(.39, .62, .029, .06, square=2.2),
            grilles=(Grille(.58, .16, .054, square=4, frame="chrome", smile=.018),)),
        2013: Face(lamp=Lamp(.34, .74, .073, .173), tail_lamp=Lamp(.4, .7, .037, .08, square=2.2),
            grilles=(Grille(.5, .17, .047, square=4, frame="chrome", smile=.045), Grille(.22, .22, .047, square=5)),
            collar="trim"),
    },
    "Marigny": {
        1974: Face(lamp=Lamp(.37, .74, .074, .111, square=4, slant=-.1, swell=.1),
            tail_lamp=Lamp(.39, .68, .057, .049, square=5), grilles=(Grille(.72, .18, .049, square=6, bars=1),)),
        1976: Face(lamp=Lamp(.37, .74, .074, .109, square=4, slant=-.1, swell=.1),
            tail_lamp=Lamp(.39, .68, .057, .049, square=5), grilles=()),
        2016: Face(lamp=Lamp(.35, .78, .097, .075, square=3, slant=.16, swell=.1),
            tail_lamp=Lamp(.41, .74, .034, .092, square=3),
            grilles=(Grille(.56, .21, .051, square=5, frame="chrome", bars=1, smile=.05),), collar="trim"),
    },
    "Moravka": {
        1976: Face(lamp=Lamp(.38, .7, .056, .133), tail_lamp=Lamp(.42, .62, .028, .084, square=7),
            grilles=(Grille(.7, .25, .101, square=8, bars=3),), collar="trim"),
    },
    "Norvik": {
        1989: Face(lamp=Lamp(.38, .72, .079, .111, square=9), tail_lamp=Lamp(.44, .66, .024, .12, square=9),
            grilles=(Grille(.72, .15, .111, square=9, frame="chrome", bars=-7),)),
        1994: Face(lamp=Lamp(.38, .74, .077, .085, square=7, slant=.03),
            tail_lamp=Lamp(.435, .74, .024, .132, square=5),
            grilles=(Grille(.64, .17, .128, square=8, frame="chrome", bars=-9),), collar="trim"),
    },
    "Pemberton": {
        1965: Face(lamp=Lamp(.39, .76, .044, .105), tail_lamp=Lamp(.39, .66, .074, .034, square=6),
            grilles=(Grille(.42, .2, .095, square=3, frame="chrome", bars=5),), head_lamps=2),
    },
    "Pomfrey": {
        1968: Face(lamp=Lamp(.34, .8, .06, .141), tail_lamp=Lamp(.39, .62, .026, .048),
            grilles=(Grille(.38, .21, .068, square=3, frame="chrome", bars=2, smile=.035),)),
    },
    "Quobble": {
        2018: Face(lamp=Lamp(.33, .7, .048, .169), tail_lamp=Lamp(.38, .66, .039, .079),
            grilles=(Grille(.42, .16, .051, square=4, smile=.018),), collar="trim"),
    },
    "Rhenmark": {
        1992: Face(lamp=Lamp(.4, .72, .042, .101), tail_lamp=Lamp(.37, .72, .094, .048, square=7),
            grilles=(Grille(.7, .12, .129, square=6, frame="chrome", bars=-7),), head_lamps=2),
        2010: Face(lamp=Lamp(.38, .74, .045, .089, square=2.2, slant=.1),
            tail_lamp=Lamp(.35, .76, .105, .036, square=5, slant=.05),
            grilles=(Grille(.52, .17, .17, square=5, frame="chrome", bars=-9),), collar="trim", head_lamps=2),
    },
    "Rossano": {
        1962: Face(lamp=Lamp(.37, .74, .052, .123), tail_lamp=Lamp(.4, .66, .033, .046),
            grilles=(Grille(.36, .23, .094, square=3, frame="chrome", bars=2),), tail_lamps=2),
        1988: Face(lamp=Lamp(.37, .8, .083, .026, square=9), tail_lamp=Lamp(.37, .7, .094, .04, square=9), grilles=(),
            tail_lamps=2),
        2017: Face(lamp=Lamp(.38, .74, .068, .076, square=2.6, slant=.42, swell=.3),
            tail_lamp=Lamp(.4, .7, .037, .053), grilles=(Grille(.36, .24, .091, square=3.4, bars=2, smile=.03),),
            collar="trim", tail_lamps=2),
    },
    "Saint-Varenne": {
        1938: Face(lamp=Lamp(.33, .72, .052, .125), tail_lamp=Lamp(.35, .6, .023, .052),
            grilles=(Grille(.64, .06, .211, square=2.6, frame="chrome", bars=-5),)),
        1985: Face(lamp=Lamp(.36, .74, .108, .076, square=9), tail_lamp=Lamp(.36, .72, .114, .034, square=9),
            grilles=()),
    },
    "Stellmark": {
        1955: Face(lamp=Lamp(.38, .76, .059, .155), tail_lamp=Lamp(.39, .7, .062, .056, square=4),
            grilles=(Grille(.5, .21, .142, square=2.2, frame="chrome", bars=1),)),
        1961: Face(lamp=Lamp(.39, .72, .06, .163, square=2.6), tail_lamp=Lamp(.39, .7, .063, .056, square=4),
            grilles=(Grille(.62, .135, .203, frame="chrome", bars=5),)),
        2006: Face(lamp=Lamp(.38, .76, .065, .109, square=2.3, slant=.14, swell=.2),
            tail_lamp=Lamp(.37, .76, .085, .048, square=3, slant=.05),
            grilles=(Grille(.58, .17, .176, square=5, frame="chrome", bars=4),), collar="trim"),
        2025: Face(lamp=Lamp(.38, .76, .065, .108, square=2.3, slant=.14, swell=.2),
            tail_lamp=Lamp(.37, .76, .085, .048, square=3, slant=.05),
            grilles=(Grille(.56, .2, .155, square=5, frame="chrome"),), collar="trim"),
    },
    "Toroveda": {
        1974: Face(lamp=Lamp(.34, .74, .094, .038, square=9), tail_lamp=Lamp(.35, .7, .108, .036, square=9),
            grilles=()),
        2009: Face(lamp=Lamp(.35, .78, .096, .036, square=6, slant=.2, swell=-.4),
            tail_lamp=Lamp(.35, .74, .099, .021, square=6, slant=-.16), grilles=(Grille(.3, .1, .072, square=5),),
            collar="trim"),
    },
    "Trailhound": {
        1984: Face(lamp=Lamp(.38, .74, .051, .122, square=7), tail_lamp=Lamp(.435, .56, .027, .068, square=8),
            grilles=(Grille(.74, .21, .115, square=9, bars=-4),)),
        2022: Face(lamp=Lamp(.39, .76, .057, .119, square=8), tail_lamp=Lamp(.435, .66, .027, .1, square=8),
            grilles=(Grille(.74, .23, .129, square=8, frame="chrome", bars=-4),), collar="trim"),
    },
    "Tuffet": {
        1961: Face(lamp=Lamp(.33, .72, .057, .134), tail_lamp=Lamp(.37, .56, .024, .046), grilles=()),
    },
    "Valmont": {
        2017: Face(lamp=Lamp(.37, .82, .076, .048, square=4, slant=.3, swell=.4),
            tail_lamp=Lamp(.244, .74, .238, .013, square=9),
            grilles=(Grille(.64, .085, .167, square=1.4, frame="chrome"),), collar="trim"),
    },
    "Velantis": {
        1958: Face(lamp=Lamp(.35, .76, .06, .141), tail_lamp=Lamp(.38, .66, .026, .048),
            grilles=(Grille(.44, .2, .107, square=2.2, frame="chrome", bars=-5),)),
        2016: Face(lamp=Lamp(.36, .78, .071, .095, square=2.2, slant=.34, swell=.2),
            tail_lamp=Lamp(.36, .76, .094, .029, square=4, slant=.22),
            grilles=(Grille(.42, .24, .142, square=2.3, frame="chrome", bars=-1),), collar="trim"),
    },
    "Wickerby": {
        1987: Face(lamp=Lamp(.37, .72, .057, .136), tail_lamp=Lamp(.43, .56, .024, .08, square=6),
            grilles=(Grille(.66, .16, .136, square=4, frame="chrome", bars=-6),)),
        2011: Face(lamp=Lamp(.38, .76, .065, .118, square=3.5), tail_lamp=Lamp(.44, .6, .024, .124, square=6),
            grilles=(Grille(.66, .19, .118, square=4, bars=-5),), collar="trim"),
    },
}


def face_of(make, name, year):
    years = FACES.get(make + " " + name) or FACES[make]
    return years[max(y for y in years if y <= year)]
