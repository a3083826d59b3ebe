"""The scenes of the mini-games: where everything stands.

    /usr/bin/python3 art/town/game_scenes.py        writes assets/scenes/{CityDay,DriftScene,Speedway,GameSceneMap,DragGarage}.xml

Here is all that one sees and bumps into, and what the rules look up by name: spawn points, lines, gates, cameras, lamps.
Who works on the rules adds components to these objects.
"""
import math
import os
import random
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
import courses  # noqa: E402
from courses import DRIFT, DRIFT_WIDE, ROOT, RUN_OFF, SPEED, STRIP, at  # noqa: E402

SKY = """  <object name="Sky">
    <DaySky sun="Sun" hour="%g" hoursPerMinute="0"/>
    <LampMap/>
    <object name="Sun"><Light type="Sun"/><LensFlare/></object>
    <EffectVolume sharedProfile="@effects/day"/>
  </object>
  <object name="Reflections" position="%s"><ReflectionProbe layers="-1281" renewsEvery="2"/></object>
  <object name="Game"><AdvancedGameManager/><AudioManager/></object>
  <object name="Postcard" tag="MainCamera" active="false" position="0 1.3 0"><Camera fieldOfView="58" nearClip="0.2" farClip="%g"/></object>"""


# The player begins at the wheel.
WHEEL = """  <object name="Driving camera" tag="MainCamera"><Camera fieldOfView="58" nearClip="0.2" farClip="%g"/><AudioListener/><DrivingCamera/></object>
  <object name="Start"><SpawnLevel drivingCamera="/Driving camera"><SpawnPoints>/PlayerSpawn</SpawnPoints></SpawnLevel></object>
  <object name="Canvas" template="mini_game"/>"""

# Players arrive with a look at the square; then they walk, or get a car.
RIDE = """  <object name="Meeting view" tag="MainCamera" position="-9 2.1 -62" rotation="-3 12 0"><Camera fieldOfView="58" nearClip="0.2" farClip="1400"/><AudioListener/></object>
  <object name="Driving camera" tag="MainCamera" active="false"><Camera fieldOfView="58" nearClip="0.2" farClip="1400"/><AudioListener/><DrivingCamera/></object>
  <object name="Headlights"><PlayerHeadlights/></object>
  <object template="town_sounds"/>
  <object name="Shared world" active="false"><SharedWorld/></object>
  <object name="Canvas" template="ride"><r_InGameController view="/Meeting view">%s</r_InGameController></object>
  <object name="Start"><SpawnLevel drivingCamera="/Driving camera" drivingHud="/Canvas/Driving" multiplayer="/Shared world">%s</SpawnLevel></object>
  <object name="Click"><AudioSource/><r_AudioController m_AudioSource="."/></object>"""


def n(value):
    return ("%.3f" % value).rstrip("0").rstrip(".").replace("-0", "0") if abs(value) < 5e-4 else ("%.3f" % value).rstrip("0").rstrip(".")


RACE_MUSIC = '<AudioSource clip="songs/race" mixer="RaceMusic" isLooping="true" priority="0"/><Kelt_Soundtrack/>'

def turns_left(a, b, c):
    return (b[0] - a[0]) * (c[1] - b[1]) > (b[1] - a[1]) * (c[0] - b[0])


SPECTATORS = {}
# What cars and people don't bump into.
SOFT = ("bulbs", "hedge", "bunting", "signal_flags", "flowers", "shrub", "sea", "grass", "lamp_", "boat", "mast", "flag_", "wood_edge", "starter", "light_tree", "parasol",
        "bicycle", "bale", "number_")


class Scene:
    def __init__(self, name, hour, probe="0 2 0", far=1600):
        self.name, self.lines = name, ["<scene>", SKY % (hour, probe, far)]
        self.pick, self.spectators = random.Random(name), []
        self.isOpen = False                           # one may drive anywhere: all that stands there is solid

    def note(self, text):
        self.lines += ["", "  <!-- %s -->" % text]

    def put(self, model, x, z, yaw=0.0, y=0.0, scale=None, inner="", name=None, backdrop=False, hidden=False, mirrored=True):
        size = ' scale="%s"' % (scale if isinstance(scale, str) else " ".join([n(scale)] * 3)) if scale else ""
        inner = inner + ('<MeshRenderer isBackdrop="true"/>' if backdrop else "")
        if self.isOpen and not backdrop and "Collider" not in inner and not any(word in model for word in SOFT):
            inner += '<MeshCollider mesh="%s"/>' % model
        head = '  <object name="%s" template="%s"%s position="%s %s %s"%s%s' % (
            name or model.split("/")[-1], model, (' active="false"' if hidden else "") + ("" if mirrored else ' layer="Character"'), n(x), n(y), n(z), ' rotation="0 %s 0"' % n(yaw) if yaw else "", size)
        self.lines.append(head + (">%s</object>" % inner if inner else "/>"))

    def mark(self, name, x, z, yaw=0.0, y=0.0, inner=""):
        """A place that rules look up by name."""
        head = '  <object name="%s" position="%s %s %s"%s' % (name, n(x), n(y), n(z), ' rotation="0 %s 0"' % n(yaw) if yaw else "")
        self.lines.append(head + (">%s</object>" % inner if inner else "/>"))

    def trigger(self, name, x, z, yaw, size, y=2.0, inner=""):
        self.mark(name, x, z, yaw, y, '<BoxCollider isTrigger="true" size="%g %g %g"/>' % tuple(size) + inner)

    def ground(self, model, friction=None, x=0.0, z=0.0):
        self.put("games/" + model, x, z, inner='<MeshCollider mesh="games/%s"%s/>' % (model, ' friction="%g"' % friction if friction else ""))

    def turbine(self, x, z, yaw):
        self.put("landmarks/wind_turbine", x, z, yaw, inner='<change path="Blades"><object name="Rotor" template="landmarks/turbine_blades"><Windturbine/></object></change>')

    def lights(self, *places):
        """Where lamps throw their pools on the ground at night."""
        self.lines += ['  <object name="Light" position="%g %g %g"/>' % (x, y, z) for x, y, z in places]

    def fence(self, *corners):
        """Nobody leaves the world. Corners go against the clock; the walls stand outside of them, so thick that no car
        is through before it is stopped, and so high and deep that the way back is always the shortest one out."""
        thick, count = 8, len(corners)
        for k in range(count):
            before, a, b, after = (corners[(k + i) % count] for i in (-1, 0, 1, 2))
            along = (b[0] - a[0]) / math.dist(a, b), (b[1] - a[1]) / math.dist(a, b)
            first, last = (thick if turns_left(*three) else 0 for three in ((before, a, b), (a, b, after)))
            out = along[1] * thick / 2, -along[0] * thick / 2
            self.wall(a[0] - along[0] * first + out[0], a[1] - along[1] * first + out[1],
                      b[0] + along[0] * last + out[0], b[1] + along[1] * last + out[1], 30, thick, 8)

    def wall(self, x0, z0, x1, z1, high=1.1, thick=.5, deep=0):
        """An unseen box along a row of barriers."""
        long, yaw = math.dist((x0, z0), (x1, z1)), math.degrees(math.atan2(x1 - x0, z1 - z0))
        self.mark("Wall", (x0 + x1) / 2, (z0 + z1) / 2, yaw, (high - deep) / 2, '<BoxCollider size="%g %g %g"/>' % (thick, high + deep, long))

    def sky_line(self, middle, away, arc=(0, 360), step=17):
        """Hills and clouds round the horizon."""
        for k, a in enumerate(range(arc[0], arc[1], step)):
            r, size = away * self.pick.uniform(.92, 1.12), self.pick.uniform(2.2, 3.2)
            x, z = middle[0] + r * math.sin(math.radians(a)), middle[1] + r * math.cos(math.radians(a))
            self.put("nature/" + ("hill_wide", "hill_round")[k % 2], x, z, a, -2, size, backdrop=True)
        for k in range(9):
            a, r = 40 * k + self.pick.uniform(-12, 12), away * .95
            self.put("nature/" + ("cloud_long", "cloud_round", "cloud_small")[k % 3], middle[0] + r * math.sin(math.radians(a)),
                     middle[1] + r * math.cos(math.radians(a)), a, self.pick.uniform(230, 340), self.pick.uniform(1.6, 2.4), backdrop=True)

    def levels(self, model, *starts):
        """From where its simpler levels are enough: at speed that is soon."""
        name = model.split("/")[-1]
        return "<MeshRenderer>%s</MeshRenderer>" % "".join('<levels mesh="%s:%s_LOD%d" from="%g"/>' % (model, name, k, start)
                                                           for k, start in enumerate(starts, 1))

    def crowd(self, x, z, yaw, y=0.0, kind=None):
        model = "games/crowd_" + (kind or self.pick.choice("abc"))
        self.put(model, x, z, yaw, y, inner=self.levels(model, 17, 52) + '<BoxCollider center="0 0.9 -0.38" size="8.2 1.8 1.5"/>', mirrored=False)
        self.spectators.append(courses.pose(x, z, yaw % 360, y=y))

    def murmur(self, x, z, far=90):
        self.lines.append('  <object name="Murmur" position="%g 1.6 %g"><AudioSource clip="strip-crowd" isLooping="true" playsWhenEnabled="true" '
                          'isPositional="true" minDistance="12" maxDistance="%g"/></object>' % (round(x, 2), round(z, 2), far))

    def tyres(self, x, z, yaw):
        self.put("games/tyre_wall", x, z, yaw, inner=self.levels("games/tyre_wall", 15, 55) + '<BoxCollider center="0 0.5 0" size="4.2 1 0.8"/>')

    def tree(self, kind, x, z, size, near=18):
        self.put("nature/tree_" + kind, x, z, self.pick.uniform(0, 360), .05, size,
                 inner=self.levels("nature/tree_" + kind, near, 120) + '<CapsuleCollider center="0 1.5 0" radius="0.2" height="3"/>')

    def houses(self, k, x, z, yaw, y=.1, near=8):
        model = "games/quay_row_" + "ab"[k % 2]
        self.put(model, x, z, yaw, y, inner=self.levels(model, near, 130))

    def write(self):
        self.lines.append("</scene>")
        path = os.path.join(ROOT, "assets", "scenes", self.name + ".xml")
        with open(path, "w", encoding="utf-8") as file:
            file.write("\n".join(self.lines) + "\n")
        SPECTATORS[self.name] = self.spectators
        print("%-14s %5d objects" % (self.name, sum(line.strip().startswith("<object") for line in self.lines)))


def city_day():
    """A street of houses from which one bursts out onto the sea; at its end the lighthouse."""
    s = Scene("CityDay", 9, "-2 3 0", 1800)
    left, right = STRIP["road"]
    s.note("The ground: the cars' way runs along z")
    s.ground("city_day")
    s.put("harbour/sea", 0, 500, y=-1.5, scale="6 1 6")
    for x in (left - .5, right + .5):
        s.wall(x, -48, x, STRIP["end"])
        for z in range(-43, STRIP["end"], 10):
            s.put("games/barrier_red", x, z)
    s.wall(left, STRIP["end"] + 24, right, STRIP["end"] + 24, 1.4, 1)
    for k in range(5):
        s.tyres(left + 2 + 4 * k, STRIP["end"] + 22, 180)

    s.note("The start")
    s.mark("PlayerSpawn", 0, 0, 0, .5)
    s.mark("OpponentSpawn", -4, 0, 0, .5)
    s.put("leisure/drag_hangar", -.5, -92)
    s.put("games/start_gate", STRIP["middle"], -7.5)
    for lane in (0, -4):                              # the game shows them one by one
        for k in range(4):
            s.put("games/lamp_%s" % ("green" if k == 3 else "red"), lane + (1.5 - k) * .88, -6.96, y=5.35, name="Lamp%d" % k, hidden=True)
            s.put("games/lamp_small%s" % ("_green" if k == 3 else ""), lane / 8 - 1.75, 19.86, 180, 3.22 - .6 * k, name="TreeLamp%d" % k, hidden=True)
    s.lights(*((x, 5.5, -4) for x in (-7, -2, 3)), (-2, 3, 18))
    s.put("games/light_tree", -2, 20)
    s.put("games/starter_box", -7.6, -1)                # beside the cars, not between them and the first look at them
    s.lines.append('  <object name="Starter" template="townspeople/margot" position="-7.6 0.3 -1" rotation="0 70 0"><Animator firstState="Celebrate" firstMoment="0.4" speed="0"/><RaceStarter rightFlag="FlagR" leftFlag="FlagL"/>'
                   '<object name="FlagR" template="games/starter_flag" position="0.241 1.66 0" rotation="0 180 -16"/><object name="FlagL" template="games/starter_flag" position="-0.241 1.66 0" rotation="0 0 -16"/></object>')

    s.note("The street: houses to the left, harbour to the right")
    for k, z in enumerate(range(-33, 370, 50)):
        s.houses(k, -17, z, 90, near=34 if k < 2 else 8)
    z = -38.0
    while z < 392:
        if not 398 < z < 410:
            s.crowd(left - 1.5, z, 90, .12)
            if z > 14 or z < -8:
                s.crowd(right + 1.5, z + 3, 270, .12)
        z += 9 if z < 60 or z > 300 else 18
    stands = [("harbour/container_yellow", -12), ("harbour/container_teal", 24), ("harbour/container_red", 34), ("harbour/container_navy", 62),
              ("harbour/kitchen", 84), ("harbour/container_cream", 112), ("harbour/container_rust", 122), ("harbour/container_teal", 150),
              ("harbour/container_red", 190), ("harbour/container_yellow", 230), ("harbour/container_navy", 240), ("harbour/container_teal", 290),
              ("harbour/container_cream", 330), ("harbour/container_red", 352)]
    for k, (model, z) in enumerate(stands):
        s.put(model, 16.5, z, 270, .12)
        if k % 2 == 0 and "kitchen" not in model:     # the best seats
            s.crowd(16.2, z, 270, 2.71)
    for z in range(30, 360, 44):                      # bunting ends well before the line
        s.put("town/street_lamp", -13.4, z, 90, .12)
        s.put("market/flag_dock", 12.8, z + 9, 0, .12)
        if z < 300:
            s.put("town/bunting_20m", -3.8, z, 0, 8.6, "1.35 1 1")
            s.put("town/flag_pole", 9.4, z, 0, .12, "1 1.62 1")
    for k in range(7):
        s.put(("harbour/boat", "harbour/beached")[k % 2 and 0], 34 + 9 * (k % 3), 18 + 54 * k, 200 + 31 * k, -1.5, 1.15)
        s.put("harbour/mast", 24 + 5 * (k % 2), 44 + 52 * k, 30 * k, -1.4)
    for k, model in enumerate(("parked/van_sky", "parked/coupe_brass", "parked/estate_sea", "parked/hatchback_tomato", "parked/offroader_moss")):
        s.put(model, -17 + 2.9 * k if k < 2 else 3 + 3.2 * k, -54, 20, .11)

    s.note("The finish: two cranes reach over the road; behind them there is only the sea")
    s.trigger("FinishLine", STRIP["middle"], STRIP["finish"] + 2, 0, (17, 4, 4), inner="<Kelt_FinishLineTrigger/>")
    s.put("landmarks/dock_crane", -23.5, STRIP["finish"] + 6, 90, .12)
    s.put("landmarks/dock_crane", 22.5, STRIP["finish"] + 6, 270, .12)
    s.put("games/finish_cloth", STRIP["middle"], STRIP["finish"] + 6, 180, 10.0)
    for side, x in ((90, left - 1.5), (270, right + 1.5)):
        for z in (STRIP["finish"] - 3, STRIP["finish"] + 14, STRIP["finish"] + 23):
            s.crowd(x, z, side, .12)
    for k, z in enumerate((520, 600, 680)):
        s.put("games/brake_%d" % (3 - k), left - 2, z, 180, .12)
        s.put("games/brake_%d" % (3 - k), right + 2, z, 180, .12)
    for z in range(450, 1010, 45):
        s.put("town/street_lamp", left - 3.4, z, 90, .12)
    for z in range(446, 1000, 26):
        for x in (left - 7, right + 7):
            s.put("leisure/boulders", x, z + s.pick.uniform(-5, 5), 90, -1.3, 1.5)
    x, z = STRIP["lighthouse"]
    s.put("landmarks/red_lighthouse", x, z, 0, .12, 2, backdrop=True)
    s.sky_line((-100, 450), 1500, (200, 345))
    for z in range(450, 900, 45):                     # signal flags from lamp to lamp, and boats that came to see
        for k in range(3):
            s.put("harbour/signal_flags_12m", left - 3.4, z + 8 + 14.5 * k, 90, 4.9, "1.2 1 1")
        s.put("harbour/boat", right + 17 + 7 * (z % 4), z + 12, 160 + z % 50, -1.5, 1.3)
        s.put("harbour/boat", left - 20 - 9 * (z % 3), z + 30, 20 + z % 70, -1.5, 1.2)
    s.lines.append('  <object name="Wind" position="0 1.6 0" rotation="-90 0 0"><ParticleEmitter shadowMode="Off" materials="Steam" playsAtStart="false" rate="10" lifetime="1.1" '
                   'speed="26" spread="3" boxSize="14 24 3" startSize="0.05" endSize="0.03" stretch="0.09" startColor="#FFFFFFA0" endColor="#FFFFFF60"/><Kelt_WindEffect windEffect="."/></object>')
    for x, z, lean in ((-32, 452, -24), (31, 452, 24), (-32, 500, -24), (31, 500, 24)):     # fireboats: they play when somebody has won
        s.put("harbour/boat", x, z, 0, -1.4, 1.5)
        s.lines.append('  <object name="Salute" position="%g 2.2 %g" rotation="0 0 %g"><ParticleEmitter shadowMode="Off" materials="Steam" playsAtStart="false" rate="70" '
                       'lifetime="2.9" speed="15.5" spread="5" spin="40" gravity="1" startSize="0.25" endSize="1.7" startColor="#F6FBFFD0" endColor="#E8F4FA18"/></object>' % (x, z, lean))
    s.put("landmarks/dock_crane", 74, 150, 120, -1, 1.1)
    s.put("harbour/shed", 70, 110, 250, -1)

    s.note("The race")
    s.lines[1] = s.lines[1].replace('renewsEvery="2"/>', 'renewsEvery="0"/><Kelt_ReflectionProbe/>')
    lamps = "".join("<lamps>%s</lamps>" % (lamp % k) for k in range(4) for lamp in (
        "/Lamp%d", "/Lamp%d[1]", "/TreeLamp%d", "/TreeLamp%d[1]", "/Race display/Race/Hud/Countdown/Lamp%d/Lit"))
    salutes = "".join("<salute>/Salute%s</salute>" % ("[%d]" % k if k else "") for k in range(4))
    s.lines += ['  <object name="Race camera" tag="MainCamera" position="6 1.5 10" rotation="0 200 0"><Camera fieldOfView="42" nearClip="0.2" farClip="1800"/><AudioListener/><Kelt_Camera/><Kelt_IntroCamera/></object>',
                '  <object name="Race"><Kelt_GameplayManager cameraController="/Race camera" playerSpawnPoint="/PlayerSpawn" opponentSpawnPoint="/OpponentSpawn"/></object>',
                '  <object name="Crowd"><AudioSource clip="strip-crowd" isLooping="true" playsWhenEnabled="true" volume="0.9"/><object name="Step"><AudioSource clip="terminal-tap" pitch="0.75" volume="0.8"/></object><object name="Bad start"><AudioSource clip="launch1"/></object><object name="Perfect start"><AudioSource clip="launch2"/></object><object name="Cheers"><AudioSource clip="strip-cheer"/></object>'
                '<object name="Music">%s</object></object>' % RACE_MUSIC,
                '  <object name="Start lamps"><StartLamps step="/Crowd/Step" badStart="/Crowd/Bad start" perfectStart="/Crowd/Perfect start" cheers="/Crowd/Cheers">%s%s</StartLamps></object>' % (lamps, salutes),
                '  <object name="Race display"><Rectangle/><Canvas/><object template="drag_race"/></object>',
                '  <object name="Canvas" template="mini_game"><remove path="Driving"/></object>']
    s.write()


def drift():
    """The road round the lighthouse: one keeps it in the side window."""
    s = Scene("DriftScene", 15.5, "-20 3 0", 1400)
    s.note("The ground; tyres hold a sixth less on it than on the 0.6 of all other ground")
    s.ground("drift", .5)
    s.isOpen = True
    headland = [(courses.LIGHTHOUSE[0] + 102 * math.sin(math.radians(a)), courses.LIGHTHOUSE[1] + 102 * math.cos(math.radians(a)))
                for a in range(270, 109, -10)]
    s.fence((-448, -30), (161, -38), (187, -111), *headland[1:], (388, -157), (419, -32), (470, -14), (434, 270), (414, 295), (-404, 295), (-423, 270))
    s.put("harbour/sea", 0, -100, y=-1.3, scale="5 1 5")
    s.put("town/grass_50m", 0, 560, 0, -.25, "44 1 20")
    long = DRIFT[-1]["s"]
    x, z, yaw = at(DRIFT, long - 180)
    s.mark("PlayerSpawn", x, z, yaw, .5)
    for k, gate in enumerate(courses.data()["DriftScene"]["gates"]):
        s.trigger("Gate%d" % k, gate["x"], gate["z"], gate["yaw"], (DRIFT_WIDE + 4, 4, 3))

    s.note("What the bends go round")
    s.put("landmarks/red_lighthouse", *courses.LIGHTHOUSE, 300, .03)
    s.put("landmarks/bandstand", *courses.BANDSTAND, 40, .12)
    for k in range(6):
        a = math.radians(60 * k + 20)
        s.put("market/parasol_sea", courses.BANDSTAND[0] + 12 * math.sin(a), courses.BANDSTAND[1] + 12 * math.cos(a), 60 * k, .12)
    for k in range(7):                                # a picnic in the best place
        a = 51 * k + 20
        s.crowd(courses.LIGHTHOUSE[0] + 19 * math.sin(math.radians(a)), courses.LIGHTHOUSE[1] + 19 * math.cos(math.radians(a)), a, .03, "b")
    for k in range(5):
        s.put("leisure/boulders", courses.LIGHTHOUSE[0] + 9 * math.sin(k * 1.3), courses.LIGHTHOUSE[1] + 9 * math.cos(k * 1.3), 70 * k, .03)

    s.note("Tyres outside of the bends, arrows before them, people behind")
    half = DRIFT_WIDE / 2
    for r, a, b in courses.drift_line():
        out = -math.copysign(1, r)
        k = a - 4
        while k < b + 22:
            x, z, yaw = at(DRIFT, k, out * (half + RUN_OFF - .9))
            s.tyres(x, z, yaw + (90 if out < 0 else 270))
            k += 4.15 * (1 if abs(r) > 200 else abs(r) / (abs(r) + half + RUN_OFF))
        x, z, yaw = at(DRIFT, a)                      # right where the driver looks when he comes
        ahead = math.radians(yaw)
        away = math.sqrt((abs(r) + half + RUN_OFF + 3.5) ** 2 - r * r)
        s.put("games/chevrons_%s" % ("right" if r > 0 else "left"), x + away * math.sin(ahead), z + away * math.cos(ahead), yaw + 180)
        for share in (.3, .5, .7):                    # flags show where to aim
            x, z, yaw = at(DRIFT, a + (b - a) * share, -out * (half + 1.5))
            s.put("games/starter_flag", x, z, yaw, .3, 2.7)
        for share in (.35, .6, .85) if b - a > 60 else (.55,):
            x, z, yaw = at(DRIFT, a + (b - a) * share, out * (half + RUN_OFF + 1.6))
            s.crowd(x, z, yaw + (90 if out < 0 else 270), 0, "b")
        s.murmur(x, z)

    s.note("Every straight aims at something of its own")
    for k, (model, far, size) in enumerate((("harbour/beached", 26, 2.2), (None, 0, 1), ("landmarks/old_mill", 34, 1.25), (None, 0, 1), (None, 0, 1),
                                            ("village/church", 44, 1.2), (None, 0, 1), ("leisure/beach_hut_red", 24, 4.5))):
        if model:
            r, a, _ = courses.drift_line()[k]
            x, z, yaw = at(DRIFT, a)
            away, ahead = math.sqrt((abs(r) + half + RUN_OFF + 3.5) ** 2 - r * r) + far, math.radians(yaw)
            x, z = x + away * math.sin(ahead), z + away * math.cos(ahead)
            inner = '<change path="Sails"><object name="Rotor" template="landmarks/mill_sails"><Windturbine/></object></change>' if "mill" in model else ""
            s.put(model, x, z, yaw + 180, .03, size, inner=inner)
    for k in range(16):
        s.put("nature/wood_edge", -420 + 54 * k, 276 + s.pick.uniform(-8, 8), 180, 0, s.pick.uniform(1.2, 1.5))
    for k in range(5):
        s.put("nature/wood_edge", -440, 74 + 46 * k, 90, 0, 1.4)
        s.put("nature/wood_edge", 452, 62 + 46 * k, 270, 0, 1.4)

    s.note("The promenade")
    huts = ("red", "sea", "sky")
    for k in range(54):
        s.put("leisure/beach_hut_" + huts[k % 3], -318 + 8.2 * k, -15.6, 0, .12)
        if k % 3 == 1:
            s.crowd(-318 + 8.2 * k + 4, -11.2, 0, .12, "b")
    for k in range(14):
        s.put("town/street_lamp", -300 + 31 * k, -9.6, 0, .12)
        s.put("town/bunting_20m", -300 + 31 * k + 15.5, -9.9, 0, 4.7, "1.5 1 1")
    x, z, yaw = at(DRIFT, long - 148)
    s.put("games/lap_gate", x, z, yaw + 180)
    s.trigger("LapLine", x, z, yaw, (DRIFT_WIDE, 4, 3))
    for k in range(4):
        s.crowd(20 + 9.5 * k, half + RUN_OFF + 1, 180, .02, "b")
    s.murmur(-20, half + RUN_OFF + 1)
    for k in range(44):
        s.put("games/barrier_sea", -300 + 10 * k, -half - .8, 90)
    s.wall(-305, -half - .8, 135, -half - .8)
    for k in range(9):
        s.put("harbour/boat", -300 + 55 * k, -80 - 22 * (k % 3), 60 + 40 * k, -1.3, 1.3)
    s.put("leisure/drift_hangar", -84, 38, 180, .03)
    s.put("leisure/grandstand", -34, 17, 180, .03)
    for k in range(5):
        s.put(("market/stall_tea", "market/stall_fruit", "market/parasol_copper", "market/parasol_sea", "market/bicycle")[k], -14 + 6.4 * k, 16, 180, .03)
    for k in range(60):                               # trees inside, never where they hide a bend from the one before
        x, z = s.pick.uniform(-170, 200), s.pick.uniform(34, 165)
        if min(math.dist((x, z), (p["x"], p["z"])) for p in DRIFT) > 30 and math.dist((x, z), (-84, 45)) > 30:
            s.tree(s.pick.choice(("lime", "birch", "lime")), x, z, s.pick.uniform(.9, 1.3))
    for k in range(46):
        x, z = -380 + 17 * k + s.pick.uniform(-5, 5), 262 + s.pick.uniform(-14, 6)
        s.tree(s.pick.choice(("poplar", "lime")), x, z, s.pick.uniform(1, 1.4))
    for k in range(5):
        s.turbine(-360 + 170 * k, 340 + 30 * (k % 2), 180)
    s.sky_line((0, 0), 1100, (280, 440))

    s.note("At the wheel")
    s.lines += [WHEEL % 1400, '  <object name="Drift display"><Rectangle/><Canvas/><object template="drift"/></object>',
                '  <object name="Drift"><DriftController settings="DriftSettings"/></object>']
    s.write()


def speedway():
    """Ten turbines count down to the camera."""
    s = Scene("Speedway", 16.6, "22 3 2500", 1800)
    s.isOpen = True
    apart, long, camera = SPEED["apart"] / 2, SPEED["long"], SPEED["camera"]
    s.note("Two carriageways of 3.5 km, and a bulb at each end")
    for z in range(0, long, SPEED["turbines"]):
        s.ground("speed_section", None, 0, z)
    s.ground("speed_end", None, 0, long)
    s.put("games/speed_end", 0, 0, 180, inner='<MeshCollider mesh="games/speed_end"/>')
    s.put("town/grass_50m", 0, long / 2, 0, -.25, "60 1 110")
    s.mark("Grass", 0, long / 2, 0, -.75, '<BoxCollider size="600 1 4600"/>')
    s.fence((-110, -140), (110, -140), (110, long + 140), (-110, long + 140))
    for z in (-140.3, long + 140.3):
        for x in range(-105, 110, 10):
            s.put("games/barrier_red", x, z, 90)
        for x in range(-100, 101, 40):
            s.put("nature/wood_edge", x, z + math.copysign(9, z), 180 if z > 0 else 0, 0, 1.3)
    for z in range(-128, long + 140, 24):
        for x in (-110.7, 110.7):
            s.put("nature/hedge_6m", x, z, 90, 0, "4 1.4 1.4", inner=s.levels("nature/hedge_6m", 15, 60))
    s.mark("PlayerSpawn", apart, 20, 0, .5)
    eye = ('<AudioSource clip="terminal-approved"/><SpeedCamera SpeedCameraUi="/Photo display/Photo" SpeedTxt="/Photo display/Photo/Speed" gate="/%s/Speed" lens="Lens" photo="/Photo display/Photo/Picture" cheers="Cheers"/><object name="Cheers"><AudioSource clip="strip-cheer"/></object>'
           '<object name="Lens" position="4.4 -0.5 -17" rotation="-8 -14 0"><Camera enabled="false" fieldOfView="35" nearClip="0.3" farClip="1200"/></object>')
    s.trigger("SpeedCamera", apart, camera, 0, (SPEED["road"], 4, 6), inner=eye % "Gate there")
    s.trigger("SpeedCameraBack", -apart, long - camera, 180, (SPEED["road"], 4, 6), inner=eye % "Gate back")

    s.note("Turbines between the carriageways; their numbers tell how many are left")
    for z in range(camera % 250, long, 250):
        s.turbine(0, z, 200)
    for number in range(1, 11):
        s.put("games/number_%d" % number, 5.2, camera - 250 * number - 3, 180, 11, 1.5)
        s.put("games/number_%d" % number, -5.2, long - camera + 250 * number + 3, 0, 11, 1.5)

    s.note("The camera, and who came to see it flash")
    for side, z, yaw in ((1, camera, 180), (-1, long - camera, 0)):
        s.put("games/speed_gate", side * apart, z, yaw)
        s.lines.append('  <object name="%s" position="%g 7.38 %g" rotation="0 %g 0" scale="0.01 0.01 0.01"><Canvas place="World" takesTouches="false"/>'
                       '<Rectangle sizeDelta="780 205"/><object name="Speed"><Rectangle anchorMin="0 0" anchorMax="1 1"/><Label font="OpenSans-Bold" '
                       'fontSize="190" alignment="Center" wraps="false" color="#FFCC45" text="%s"/></object></object>'
                       % ("Gate there" if side > 0 else "Gate back", side * apart, z - side * .5, yaw + 180, "- - -"))
        s.put("leisure/grandstand", side * (apart + 16), z + side * 8, 270 if side > 0 else 90, 0)
        for k in range(7):
            s.crowd(side * (apart + 9.4), z - side * (36 - 9 * k), 270 if side > 0 else 90, 0, "c")
            if k < 4:
                s.put("orchard/round_bale", side * (apart + 8), z - side * (70 + 14 * k), 90)
        s.murmur(side * (apart + 9.4), z - side * 9, 160)
        s.put("landmarks/painted_silos", side * (apart + 52), z + side * 60, 215 if side > 0 else 35, 0, 1.25)
        s.put("orchard/tractor", side * (apart + 13), z - side * 60, 130)
    for z in range(60, long, 167):
        s.put("orchard/round_bale", s.pick.choice((-1, 1)) * s.pick.uniform(34, 60), z, s.pick.uniform(0, 180))
        s.put("orchard/round_bale", s.pick.uniform(-10, 10), z + 30, s.pick.uniform(0, 180))
    for start in range(330, long - 200, 500):         # alleys: nothing tells speed like trees close by
        for k in range(14):
            for x in (apart + 9.5, apart - 9.5, -apart - 9.5, -apart + 9.5):
                if min(abs(start + 12 * k - g) for g in (camera, long - camera)) > 130:
                    s.tree("poplar", x, start + 12 * k, s.pick.uniform(.85, 1.1), 6)
    for z in range(0, long, 90):                      # far rows of trees slide slower than near posts: that is speed
        for side in (-1, 1):
            s.put("nature/wood_edge", side * s.pick.uniform(120, 170), z, 90 if side < 0 else 270, 0, 1.3)
    s.sky_line((0, long / 2), 2600, (0, 360), 12)

    s.note("At the wheel")
    s.lines += ['  <object name="Photo display"><Rectangle/><Canvas/><object name="Photo" template="speed_photo" active="false"/></object>', WHEEL % 1800]
    s.write()


def meeting():
    """A place to show one's car, not a race: the drive-in cinema's square, and roads to play on round it."""
    s = Scene("GameSceneMap", 18.3, "0 3 -30", 1400)
    plan = courses.data()["GameSceneMap"]
    s.note("The ground")
    s.ground("meeting")
    s.isOpen = True
    s.put("town/grass_50m", 0, 0, 0, -.3, "40 1 40")
    s.fence((-125.5, -92.5), (135.5, -92.5), (135.5, 112.5), (-125.5, 112.5))
    for x, z, yaw in ((130.5, 112.8, 90), (-120.5, -92.8, 90), (-125.8, -88, 0), (135.8, -88, 0)):   # where no house stands
        s.put("games/barrier_red", x, z, yaw)
    for k, (spawn, spot) in enumerate(zip(plan["spawns"], plan["carSpots"])):
        s.mark("Spawn%d" % k, spawn["x"], spawn["z"], spawn["yaw"], .1)
        s.mark("CarSpot%d" % k, spot["x"], spot["z"], spot["yaw"], .5)

    s.note("The square: screen, cinema, food, bulbs")
    s.put("games/big_screen", 0, 6.5, 180)
    s.put("landmarks/lantern_cinema", -78, 12, 90, .1)
    for x, z, yaw, model in ((-47, -22, 90, "market/stall_tea"), (-47, -16, 90, "market/stall_fruit"), (-46, -8, 90, "harbour/kitchen"), (43, -22, 270, "market/stall_spares"),
                             (43, -16, 270, "market/stall_flowers"), (42, -7, 270, "market/mystery_tent")):
        s.put(model, x, z, yaw, 0)
    for k in range(6):
        side = (-1, 1)[k % 2]
        s.put("market/parasol_copper", side * (34 + 4 * (k // 2 % 2)), -20 + 6 * (k // 2), 60 * k)
    for x in range(-56, 57, 16):                      # poles stand between two cars, or they would hide the film
        for z in (-29, -48):
            s.put("town/flag_pole", x, z, 0, 0)
            if x < 56:
                s.put("market/bulbs_10m", x + 8, z, 0, 5.1, "1.6 1 1")
    s.lights(*((x, 5, z) for x in range(-45, 50, 10) for z in (-29, -48)), *((x, 4, -2) for x in (-14, -5, 5, 14)))
    for x, z, yaw in ((-30, -4, 160), (30, -4, 200), (-22, -53.5, 0), (20, -53.5, 0)):
        s.crowd(x, z, yaw, 0)
    parked = ("coupe_brass", "hatchback_tomato", "van_sky", "saloon_cream", "estate_sea", "offroader_moss", "hatchback_navy", "saloon_plum")
    for k, model in enumerate(parked):                # people of the town, who came for the film
        s.put("parked/" + model, -26 + 7.4 * k + s.pick.uniform(-.4, .4), -19.5, s.pick.uniform(-6, 6), 0)

    s.note("To play on: a ring for doughnuts, a sprint of 140 m, a jump")
    x0, z0, r = plan["skidRing"]["x"], plan["skidRing"]["z"], 29.5
    for k in range(44):
        a = math.radians(360 / 44 * k)
        if not (math.cos(a) > .955 or k == 33):
            s.tyres(x0 + r * math.sin(a), z0 + r * math.cos(a), math.degrees(a) + 180)
    s.put("leisure/fountain", x0, z0)
    s.put("town/ramp", 0, 34, 0, 0, "2.2 1.1 1.8", inner='<MeshCollider mesh="town/ramp"/>')
    for x, z, yaw in ((-30, 107.5, 180), (20, 107.5, 180), (60, 107.5, 180), (84, 22, 0), (50, 56, 90), (12, 60, 270)):
        s.crowd(x, z, yaw, .12)
    s.put("leisure/grandstand", -60, 79, 0, .1)

    s.note("Houses round it")
    for k, (x, z, yaw) in enumerate([(-100 + 50 * k, 113, 180) for k in range(5)] + [(-90 + 50 * k, -93, 0) for k in range(5)]
                                    + [(-126, -60 + 50 * k, 90) for k in range(4)] + [(136, -60 + 50 * k, 270) for k in range(4)]):
        s.houses(k, x, z, yaw)
    for k in range(260):
        x, z = s.pick.uniform(-102, 112), s.pick.uniform(-70, 90)
        free = not (-60 < x < 56 and -64 < z < 18) and abs(x) > 10 and math.dist((x, z), (x0, z0)) > 35 and abs(z + 25.5) > 8
        if free and not (x < -54 and -12 < z < 34) and not (-80 < x < -40 and z > 70):
            if k % 3:
                s.put("nature/" + ("shrub_round", "shrub_rose", "flowers_a", "shrub_gold")[k % 4], x, z, s.pick.uniform(0, 360), .1, s.pick.uniform(.9, 1.5))
            else:
                s.tree(("lime", "maple", "birch")[k % 9 // 3], x, z, s.pick.uniform(.9, 1.25), 9)
    for k in range(7):
        s.put("town/street_lamp", -96 + 33 * k, -86, 0, .12)
        s.put("town/street_lamp", -96 + 33 * k, 106, 180, .12)
    s.put("landmarks/brass_dome", 30, 260, 180, 0, 1.3, backdrop=True)
    s.put("landmarks/copper_kettle", -150, 190, 150, 0, 1.2, backdrop=True)
    s.sky_line((0, 0), 1100)

    s.note("Who comes to drive")
    s.lines.append(RIDE % tuple("".join("<%s>/%s%d</%s>" % (field, mark, k, field) for k in range(len(plan["spawns"])))
                                for field, mark in (("m_SpawnPoints", "Spawn"), ("SpawnPoints", "CarSpot"))))
    s.write()


def garage():
    """The old engine shed: the car stands on the turntable."""
    s = Scene("DragGarage", 18.5, "0 2.4 0", 300)
    s.lines[-1] = s.lines[-1].replace('layers="-1281"', 'layers="-1281" roomSize="20 9 20"')
    s.note("The camera goes round at 7.5 m, 10 to 45 degrees up: nothing stands within 8.5 m")
    s.put("games/engine_shed", 0, 0, 180)
    s.put("games/turntable", 0, 0, 220)
    s.mark("Kelt_SpawnPoint", 0, 0, 220, .73)
    for x, y, z, yaw, pitch, colour, strength in ((0, 6.6, 0, 0, 90, "#FFE7C4", 70), (-5.5, 4.6, -5.5, 45, 38, "#FFD2A0", 46), (6, 4.4, 4.5, 233, 38, "#9FDCF5", 26), (6, 4.4, -4.5, 307, 38, "#FFD2A0", 46), (-6, 4.4, 4.5, 127, 38, "#FFD2A0", 46)):
        s.lines.append('  <object name="Lamp" position="%g %g %g" rotation="%g %g 0"><Light type="Spot" color="%s" intensity="%g" range="14" angle="80" innerAngle="40"/></object>'
                       % (x, y, z, pitch, yaw, colour, strength))
    s.lines.append('  <object template="CarsInfo"/>')
    s.lines += ['  <object name="Camera" tag="MainCamera" rotation="12 0 0"><Camera fieldOfView="30" nearClip="0.1" farClip="300"/><AudioListener/><Kelt_Camera_Orbit target="/Kelt_SpawnPoint"/></object>',
                '  <object name="Music">%s</object>' % RACE_MUSIC,
                '  <object name="Canvas" template="drag_garage"><Kelt_MainMenuManager spawnPoint="/Kelt_SpawnPoint"/></object>']
    s.write()


if __name__ == "__main__":
    for make in (city_day, drift, speedway, meeting, garage):
        make()
    courses.write(SPECTATORS)
