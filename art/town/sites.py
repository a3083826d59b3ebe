"""What stands at each place of the town, besides what the plan's rules give: fences, stalls, flags, benches.

Called by build.py. Places are the plan's: x east, z north, yaw clockwise seen from above, 0 looks north.
"""
import math

import town

MIDDLE = 40, 10                                       # of the town

# What every scene of the town has: the sky, the managers, and the player before his dealership.
BASE = ["""<object name="Sky">
    <DaySky sun="Sun" hour="12" hoursPerMinute="0.5" fairClouds="/Far view/Clouds"/>
    <LampMap/>
    <object name="Sun"><Light type="Sun"/><LensFlare/><SunFlare/></object>
    <EffectVolume sharedProfile="@effects/day"/>
    <PostFxController day="." night="Night"/>
    <SceneReflections skyProbe="/Reflections" skyIntensity="1"/>
    <object name="Night"><EffectVolume sharedProfile="@effects/night" weight="0" priority="1"/></object>
  </object>""",
        '<object name="Reflections" position="-87 12 170"><ReflectionProbe layers="-1281"/></object>',
        '<object name="Game"><AdvancedGameManager/><AudioManager/></object>',
        '<object name="Town sounds" template="town_sounds"/>',
        """<object name="Surf">
    <SoundAlong><points>640 8.4 -190</points><points>520 8.4 -218</points><points>420 8.4 -222</points><points>335 8.4 -218</points><points>250 8.4 -190</points><points>150 8.4 -180</points><points>60 8.4 -182</points><points>24 8.4 -190</points><points>0 8.4 -222</points><points>-26 8.4 -262</points><points>-55 8.4 -295</points><points>-95 8.4 -316</points><points>-145 8.4 -322</points></SoundAlong>
    <AudioSource clip="sea" mixer="Outdoors" priority="100" isLooping="true" playsWhenEnabled="true" isPositional="true" minDistance="8" maxDistance="150"/>
  </object>""",
        """<object name="Quay">
    <SoundAlong><points>-145 8.4 -313</points><points>-345 8.4 -313</points><points>-345 8.4 -372</points><points>-238 8.4 -388</points></SoundAlong>
    <AudioSource clip="quay" mixer="Outdoors" priority="100" isLooping="true" playsWhenEnabled="true" isPositional="true" minDistance="10" maxDistance="70"/>
  </object>""",
        """<object name="Gulls" position="-250 10 -340">
    <BirdCalls call="sounds/gull" bird="Gull" pause="6 25" aside="5 30" above="10 40" reach="130"/>
    <object name="Gull"><AudioSource mixer="Outdoors" isPositional="true" minDistance="10" maxDistance="70"/></object>
  </object>""",
        '<object name="Church bell" position="132 27 -122"><ChurchBell stroke="sounds/churchBell"/><AudioSource mixer="Outdoors" isPositional="true" minDistance="40" maxDistance="400"/></object>',
        '<object name="Player" template="player" position="-82.5 10.25 175.5" rotation="0 343 0"/>',
        '<object name="Sea" template="harbour/sea" position="0 8.2 -400" scale="5 1 4"><MeshRenderer shadowMode="Off"/><WaterScript speed="0.012"/></object>']

# What signs, windows and open doors throw on dark yards: x z, and the size of a street lamp's light.
YARD_LIGHT = [(377, -112, 1.3), (391, -112, 1.3), (405, -112, 1.3), (419, -112, 1.3), (398, -124, 1.3),
              (42, 42, 1.3), (42, 27, 1.3), (30, 50, .9), (88, 131, 1.3), (110, 131, 1.3), (99, 138, 1), (-158, 175, 1.2), (-175, 175, 1.2),
              (-167, 168, .9), (150, 133, 1), (-23, 170, 1), (-115, 306, 1.5), (-43, 306, 1.5), (-413, -309, 1.3), (-252, 186, 1.3),
              (-238, 180, 1), (16, 8, 1), (-98, 181, .6), (-216, 150, 1.2), (-214, 142, .8), (-214, 158, .8), (56, 47, 1.1), (62, 37, 1), (30, 40, .9),
              (-244, 202, 1.2), (-230, 204, 1), (-262, 176, 1.2)]

# Paved ways from the street to a landmark's door: x z, where they lead, and their size in squares of 12 m.
FORECOURTS = [(-213.2, 150, 90, "2.1 1 1.4"), (549, 28, 53, "0.3 1 1.7")]

MOLE = -365                                           # south of it nothing grows: one would not see the lighthouse

# Where customers leave their cars: x z, where the row leads, and how many of its first bays stay free for a driveway.
BAYS = [(86, 135.5, 90, 2), (112, 135.5, 90, 0), (47, 54.5, 90, 0), (88, 76.6, 90, 0)]

# Rows of the plan that a site below builds in its own way.
BUILT = {"Village gables north 1", "Village gables north 2", "Village gables south 1", "Village gables south 2",
         "Village gables south 4", "Village yards north", "Village yards south"}

LANDMARKS = {"Brass Dome": ("landmarks/brass_dome", 180), "Red Lighthouse": ("landmarks/red_lighthouse", 90),
             "Old Mill": ("landmarks/old_mill", 100), "Copper Kettle": ("landmarks/copper_kettle", 250),
             "Lantern Cinema": ("landmarks/lantern_cinema", 90), "Painted Silos": ("landmarks/painted_silos", 268),
             "Meadow Bandstand": ("landmarks/bandstand", 0), "Wind Turbines": ("landmarks/wind_turbine", 180)}

# One finds one's way by them, however near the view ends.
SEEN_FROM_AFAR = {"landmarks/" + name for name in ("brass_dome", "red_lighthouse", "old_mill", "copper_kettle", "painted_silos", "wind_turbine")}

# What turns in the wind: at which place of the model, and its own model.
WIND = {"Old Mill": ("Sails", "landmarks/mill_sails"), "Wind Turbines": ("Blades", "landmarks/turbine_blades")}

# The player's dealership and home: each level is a template, and they take each other's place while playing.
GROWING = {"Dealership": ("dealerships/Dealership_level", -87, 197, 180), "House": ("houses/House_level", -228, 90, 90)}

SERVICES = {"repair": (99, 117, 0), "detailing": (150, 120, 0), "fuel": (42, 35, 270), "autowash": (33, 8, 270),
            "handwash": (42, 81.5, 180), "paint": (-23, 181, 180), "tuning": (-165, 185, 180)}

# Where one looks at a door or a gate from the street: x z, and where it looks.
FRONTS = [*SERVICES.values(), *(place[1:] for place in GROWING.values()), (-226, 150, 90), (342, 182, 180), (-115, 331, 180), (-43, 335, 180),
          (398, -107, 180), (-213.6, 191, 90), (212, 272, 180), (499, -4.8, 90), (-413, -312.4, 0)]

# What grows and stands about in their yards.
GARDEN = {
    "nature/tree_lime": [(134, 78), (134, 92), (134, 106), (134, 120), (134, 134), (64, 78), (64, 92), (-43.5, 222), (-130, 172),
                         (-130, 190), (-189.5, 176), (-136.4, 196), (-136.4, 182), (-250, 118), (83.6, 30), (83.6, 42),
                         (20.4, 26), (63.6, 80), (63.6, 90)],
    "nature/tree_oak": [(-124, 230), (-104, 236), (-250.4, 70), (166.4, 108), (76, -8.6), (-150, 207.6)],
    "nature/tree_maple": [(-114, 221), (-84, 240), (-251, 108), (166.4, 124), (40, -8.8), (-172, 207.4), (-13, 207)],
    "nature/tree_birch": [(-94, 226), (-129, 210), (-130, 240), (-249.6, 122), (-236, 123), (58, -8.4), (-33, 207)],
    "nature/tree_apple": [(-79, 228), (-72, 222), (-232, 115), (-242, 114), (-251, 90)],
    "nature/shrub_round": [(138.6, 121), (138.6, 137), (161.6, 121), (26, 92), (59, 92), (-34, 184), (-12, 184), (-181, 187)],
    "nature/shrub_rose": [(86, 139.6), (-183, 206), (-147, 206), (-35, 202), (24, 2), (24, 14.4), (-211, 87), (-211, 93)],
    "nature/shrub_gold": [(112, 139.2), (128, 139.2), (80, 53.4), (80, 26), (77, -2), (-133, 163), (-41.4, 170)],
    "nature/flower_bed": [(90, 119.6), (108.5, 119.6), (24, 35), (24, 40), (-30.5, 180), (-14.6, 180), (-174, 184)],
    "nature/planter_long": [(105.5, 118.6), (92.5, 118.6), (144.2, 121.0), (-27.6, 180.4), (-158, 183.8), (27.4, 1.5)],
    "town/bench": [(120.5, 118.4), (157.6, 121.6), (-12.4, 180.2), (-152.6, 184)],
    "town/litter_bin": [(118.8, 118.4), (159.2, 121.4), (-151, 184), (37, 47.5), (46.6, 80)],
    "town/street_lamp": [(69.6, 127), (130, 124), (69.6, 84), (139.2, 130), (26, 26), (79, 50), (28, 17.6), (76, 0), (26, 91),
                         (-34.4, 170), (-184, 174), (-141, 168)],
    "town/a_board": [(84.6, 137.6), (148.4, 138), (36.6, 76.6), (-27, 161.6), (-160.6, 161.8), (26.4, 44)],
    "market/bicycle": [(122.6, 118.2), (-10.9, 181.6), (59.4, 76.6)],
}


def services(site):
    for name, (x, z, yaw) in SERVICES.items():
        site.place("services/" + name, x, z, yaw, .03)
    for name, (template, x, z, yaw) in GROWING.items():
        site.growing(name, template, x, z, yaw)
    for x, z in ((-210.6, 82.6), (-221.6, 92.8), (-213.6, 74), (-224, 79.4)):     # the way home
        site.put("market/hook_lamp", x, z, 90, scale=.55)
    for model, spots in GARDEN.items():
        for x, z in spots:
            middle = min(SERVICES.values(), key=lambda at: math.dist(at[:2], (x, z)))
            yaw = math.degrees(math.atan2(middle[0] - x, middle[1] - z)) if model == "town/street_lamp" else middle[2]
            site.put(model, x, z, x * 37 if model.startswith("nature/tree") else yaw)


def village(site):
    site.put("village/ground", 80, -76, y=.02)
    for house, x in (("gable_navy", 51.9), ("gable_red", 60.9), ("gable_sea", 70.0), ("gable_red", 78.4),
                     ("gable_red", 102), ("gable_navy", 111), ("gable_red", 119.6)):
        site.put("village/" + house, x, -70.6, 180)
    site.put("village/gable_sea", 49.4, -81.4, 0)
    site.put("village/long_brass", 75, -84.5, 0)
    for house, x in (("gable_navy", 126.5), ("gable_red", 139)):
        site.put("village/" + house, x, -81.4, 0)
    for k, x in enumerate((39, 54, 69, 84, 99, 114, 129, 144)):
        site.put("village/" + ("gable_red", "long_brass", "gable_navy")[k % 3], x, -53, 180, 0)
    for k, x in enumerate((38, 53, 68, 84, 100)):
        site.put("village/" + ("gable_navy", "gable_red", "long_brass")[k % 3], x, -98.5, 0, 0)
    site.put("village/church", 132, -114, 0, 0)
    for x in (50.5, 72.5, 104):
        site.string("town/bunting_10m", 10, (x, -71), (x + .6, -81.5 if x < 60 else -84.5 if x < 80 else -81.4), 5.0)
    for x, z in ((30.5, -79.9), (65.6, -72.1), (98.9, -80), (45, -72.1), (82, -79.9), (120, -72)):
        site.put("town/street_lamp", x, z, 0 if z < -76 else 180)
    for x, z in ((46.9, -71.6), (42.6, -81.2), (55.6, -81.6), (97.4, -71.4), (82.6, -81.4), (168.6, -71.6), (158, -80.7),
                 (18.6, -20.2), (20, -137.4)):
        site.put("market/flag_village", x, z, 270, 0, .8)
    site.put("village/pump", 54.8, -83.2, 30)
    site.put("town/bench", 57.4, -82.2, 0)
    site.row("village/white_wall_4m", (119.5, -99.6), (151.5, -99.6), 4, gaps=((123.6, -99.6, 1.9),))
    site.put("village/kitchen_garden", 123.4, -91.6, 90)
    site.put("village/washing_line", 125.4, -95.6, 4)
    for x, z in ((141.4, -104), (148.6, -112), (119, -108.6), (112.4, -118), (146, -126)):
        site.put("nature/tree_lime", x, z, x * 33)
    for x, z, yaw in ((127.6, -111.6, 0), (136.4, -111.6, 0), (128.4, -101.2, 0), (134, -101.2, 0)):
        site.put("nature/flower_bed", x, z, yaw)
    for x, z in ((126.4, -113.4), (137.6, -113.4), (120.6, -84.2)):
        site.put("nature/shrub_rose", x, z, x * 20)
    site.put("town/bench", 138.6, -106.4, 300)
    site.put("market/bicycle", 47.2, -80.3, 90)
    site.put("village/kitchen_garden", 101, -91, 0)
    site.put("village/washing_line", 101, -84.6, 8)
    site.put("village/washing_line", 42, -57.4, 0)
    site.put("nature/tree_apple", 96.5, -95, 30)
    site.put("nature/tree_apple", 58, -96.6, 130)
    site.put("nature/tree_apple", 33, -97, 70)
    site.put("nature/tree_birch", 46, -56, 70)
    site.row("village/white_wall_4m", (94.3, -81.9), (108, -81.9), 4, 0, gaps=((101, -81.9, 1.6),))
    site.row("village/white_wall_4m", (31, -97.8), (43, -97.8), 4)
    site.row("village/white_wall_4m", (35.5, -55.6), (47.6, -55.6), 4, 180)
    site.put("market/stall_flowers", 28, -82.6, 10)
    for x, z, yaw in ((44.9, -71.4, 0), (56.9, -70.9, 0), (66.4, -70.9, 0), (79, -82, 0)):
        site.put("nature/planter_white", x, z, yaw)
    site.put("market/parasol_sea", 56.2, -87.4, 10)


def city(site):
    site.put("city/ground", 232, 293, y=.02)
    site.put("city/gate", 212, 272, 180)
    site.put("city/market_clock", 232, 291, 180)
    site.row("city/fence", (204, 268.6), (204, 319.6), 5, 180)
    site.row("city/fence", (204, 319.6), (263.6, 319.6), 5, 180)
    site.row("city/fence", (263.6, 319.6), (263.6, 268.6), 5, 180)
    site.row("city/fence", (263.6, 268.6), (219, 268.6), 5, 180)
    for x in range(206, 264, 9):
        site.put("nature/tree_lime", x, 323, x * 40, 0, 1.15)
    for z in (272, 281, 305, 314):
        site.put("nature/tree_lime", 267, z, z * 40, 0, 1.1)
    for z in range(276, 320, 9):
        site.put("nature/tree_lime", 200.5, z, z * 40, 0, 1.1)
    site.row("nature/hedge_6m", (205, 318.4), (262, 318.4), 6)
    site.row("nature/hedge_6m", (262.2, 317), (262.2, 270), 6)
    for k in range(6):
        a = math.pi * k / 3 + .5
        x, z = 232 + 9.6 * math.cos(a), 291 + 8.6 * math.sin(a)
        site.put("town/flag_pole", x, z, y=-.9)
        site.string("market/bulbs_10m", 10, (232 + .9 * math.cos(a), 291 + .9 * math.sin(a)), (x, z), 4.45)
    for x, z, model in ((225.6, 288.4, "parasol_copper"), (227.2, 295.6, "parasol_copper"), (237.6, 295.4, "parasol_copper")):
        site.put("market/" + model, x, z, 20)
    site.put("market/stall_fruit", 238.6, 286.6, 235)
    site.put("market/stall_spares", 222.4, 283.2, 235)
    site.put("market/stall_flowers", 222.6, 297.6, 300)
    for x, z, yaw in ((206.5, 274.5, 90), (217.8, 271, 0), (252, 269.8, 0), (206.2, 303.2, 90)):
        site.put("nature/planter_long", x, z, yaw)
    for x, z in ((206.2, 272.4), (217.9, 273.2)):
        site.put("market/flag_city", x, z, 270)
    for x, z in ((207, 317), (228.5, 317.4), (259, 317), (259.5, 272), (207, 290)):
        site.put("town/street_lamp", x, z, math.degrees(math.atan2(232 - x, 293 - z)))
    for x, z in ((221.4, 292.4), (224.8, 299.6), (242.4, 287), (242.2, 294.6)):
        site.put("nature/pot_green", x, z)
    site.put("town/a_board", 219.2, 297.2, 250)
    site.put("market/bicycle", 225.6, 299.4, 60)
    for x, z, yaw in ((222, 289, 100), (242.6, 290.8, 270)):
        site.put("town/bench", x, z, yaw)


def dock(site):
    site.put("harbour/ground", -410, -337, y=.02)
    for x in (-424, -398):
        site.put("landmarks/dock_crane", x, -372, 180 + (8 if x < -410 else -14))
    for x in (-418.4, -407.6):
        site.put("harbour/container_" + ("red" if x < -413 else "teal"), x, -312.4, 90)
        site.put("harbour/container_" + ("teal" if x < -413 else "red"), x, -312.4, 90, 2.59)
    site.put("harbour/gate", -413, -312.4, 0, 5.18)
    walls = [(-427, -315.4, 0, "navy"), (-433.4, -315.4, 0, "yellow"), (-430, -315.5, 0, "red", 1), (-398.6, -315.4, 0, "red"),
             (-392.2, -315.4, 0, "cream"), (-385.8, -315.4, 0, "teal"), (-389.2, -315.4, 0, "navy", 1),
             (-440, -321.5, 90, "teal"), (-440, -328, 90, "rust"), (-440, -334.6, 90, "navy"), (-440, -341.2, 90, "cream"),
             (-440, -347.8, 90, "red"), (-440, -324.8, 90, "cream", 1), (-440, -331.4, 90, "yellow", 1),
             (-440, -344.6, 90, "teal", 1), (-440, -328.2, 90, "navy", 2), (-376.6, -323, 90, "rust"),
             (-376.6, -329.6, 90, "yellow"), (-376.6, -326.2, 90, "teal", 1)]
    for x, z, yaw, paint, *high in walls:
        site.put("harbour/container_" + paint, x, z, yaw, 2.59 * (high[0] if high else 0))
    site.put("harbour/kitchen", -427.5, -337.6, 0)
    site.put("harbour/beached", -399.5, -337.2, 100)
    for x, z, yaw in ((-431.4, -333.4, 20), (-422.6, -335.2, 80), (-422.4, -339.6, 150), (-405.8, -335.6, 30),
                      (-392.9, -338.9, 200)):
        site.put("harbour/drum_table", x, z, yaw)
    for x, z in ((-433.2, -334.4), (-421.2, -334.4), (-433.2, -340.2), (-421.2, -340.2), (-406.8, -334), (-406.8, -340.2),
                 (-392.4, -334.2), (-392.4, -340.4)):
        site.put("town/flag_pole", x, z)
    for a, b in (((-433.2, -334.4), (-421.2, -334.4)), ((-433.2, -340.2), (-421.2, -340.2)), ((-406.8, -334), (-392.4, -334.2)),
                 ((-406.8, -340.2), (-392.4, -340.4))):
        site.string("harbour/signal_flags_12m", 12, a, b, 5.35)
    for x, z, yaw, y in ((-429, -314.9, 120, 5.18), (-396.5, -315.6, 200, 2.59), (-440, -336, 90, 2.59),
                         (-395, -382.6, 30, .72), (-418, -361, 160, 1.0), (-413.4, -312.4, 170, 7.77),
                         (-412.2, -312.2, 220, 7.77), (-419.5, -341, 40, 0), (-426, -337, 190, 3.8), (-411, -331, 250, 0)):
        site.put("harbour/gull", x, z, yaw, y)
    site.put("harbour/container_cream", -376.6, -349.5, 90)
    site.put("harbour/container_yellow", -462, -309, 50)                     # where the road ends
    site.put("harbour/flotsam", -458.6, -303.4, 120)
    site.row("harbour/quay_rail", (-441, -361), (-376, -361), 4)
    site.row("harbour/quay_rail", (-375, -357), (-375, -338), 4)
    for x in range(-440, -374, 11):
        site.put("harbour/bollard", x, -382.6)
    for x, z, yaw in ((-442, -360, 140), (-374.6, -318, 310), (-442, -317, 40)):
        site.put("harbour/mast", x, z, yaw + 180)
    for x, z, yaw in ((-437, -356.6, 200), (-425, -358.8, 0), (-381.5, -356.5, 30)):
        site.put("harbour/flotsam", x, z, yaw)
    for x, z, yaw in ((-422.2, -317.2, 0), (-403.6, -317.2, 0), (-401, -357.8, 180), (-413, -357.8, 180)):
        site.put("market/flag_dock", x, z, yaw)
    for a, b in (((-441, -359.6), (-429, -359.6)), ((-429, -359.6), (-417, -359.6)), ((-417, -359.6), (-405, -359.6)),
                 ((-405, -359.6), (-393, -359.6)), ((-393, -359.6), (-381, -359.6))):
        site.string("harbour/signal_flags_12m", 12, a, b, 4.6)
        site.put("town/flag_pole", b[0], b[1], y=-.85)
    for x, z, yaw in ((-362, -392, 80), (-330, -352, 20), (-338, -330, 200), (-470, -350, 10), (-300, -366, 60)):
        site.put("harbour/boat", x, z, yaw, -2)


def scrap(site):
    site.put("scrap/ground", -252, 204, y=.02)
    site.put("scrap/gate", -213.6, 191, 90)
    site.place("services/scrap_hut", -228, 216, 180)
    site.put("scrap/magnet_crane", -243.6, 201.6, 145)
    site.put("scrap/cubes", -247.4, 208.6, 8)
    site.put("scrap/press", -259, 175.5, 10)
    for x, z, yaw in ((-239.2, 179.4, 358), (-230.8, 179.8, 2), (-222.4, 179.6, 356), (-263.6, 204.4, 180), (-255.2, 205, 176),
                      (-272, 173.2, 10), (-290, 211.4, 60)):
        site.put("scrap/wall_of_faces", x, z, yaw)
    for name, x, z, yaw in (("stack_a", -245.4, 172.8, 70), ("stack_b", -266, 171.2, 92), ("stack_c", -238, 229.5, 88),
                            ("stack_a", -284, 228.8, 86), ("stack_c", -292.4, 221, 90), ("stack_b", -217.4, 172, 60)):
        site.put("scrap/" + name, x, z, yaw)
    for x, z, yaw in ((-218.6, 179.6, 200), (-252, 170.6, 0), (-214.8, 205.4, 40)):
        site.put("scrap/tyres", x, z, yaw)
    site.put("scrap/wreck_estate", -250.4, 179, 250)
    site.put("scrap/wreck_coupe", -252, 198.6, 40)
    site.row("scrap/sheet_fence", (-296, 167), (-296, 233), 4)
    site.row("scrap/sheet_fence", (-296, 233), (-211.5, 233), 4)
    site.row("scrap/sheet_fence", (-211.5, 233), (-211.5, 197.5), 4)
    site.row("scrap/sheet_fence", (-211.5, 184.5), (-211.5, 167), 4)
    site.row("scrap/sheet_fence", (-211.5, 167), (-296, 167), 4)
    for x in range(-294, -238, 7):
        site.put("nature/tree_poplar", x, 163, x * 50)
    for x, z in ((-217, 199.4), (-236, 183.6), (-268.2, 206), (-279, 174)):
        site.put("town/street_lamp", x, z, x * 30)
    site.put("scrap/tyres", -220.6, 209.6, 60)
    site.put("scrap/wreck_coupe", -238, 194, 20)      # below the magnet: Olga's next meal
    site.put("scrap/wreck_estate", -238.6, 198.4, 75)
    for x, z, yaw in ((-233, 207.4, 100), (-241, 194.8, 10), (-256.6, 197, 250)):
        site.put("scrap/tyres", x, z, yaw)
    for x, z, yaw in ((-230.4, 205.2, 20), (-231.6, 204.4, 70), (-246.4, 195.6, 40)):
        site.put("town/crate", x, z, yaw)


def auction(site):
    site.put("auction/ground", 342, 200, y=.02)
    site.place("services/auction", 342, 182, 180)
    for x in (333, 351):
        for z in (163.5, 178.5):
            site.put("town/street_lamp", x - 2 if x < 342 else x + 2, z, 90 if x < 342 else 270)
    for x, z in ((331.5, 167), (331.5, 175), (352.6, 167), (352.6, 175)):
        site.put("nature/planter_long", x, z, 90)
    for x, z in ((304, 165), (308, 176), (305, 186), (381, 184), (379, 222), (303, 222), (384.5, 166)):
        site.put("nature/tree_lime" if x < 350 else "nature/tree_maple", x, z, x * 31, 0, 1.15)
    site.row("nature/hedge_6m", (300.6, 161), (311, 161), 6)
    site.row("nature/hedge_6m", (355, 179.4), (382, 179.4), 6)


def orchard(site):
    site.put("orchard/ground", 467, 12, y=.02)
    site.put("orchard/gate", 499, -4.8, 90)
    site.put("village/gable_red", 496.4, 38, 180)    # a light in the window for those who come home late
    site.put("nature/tree_oak", 476, 12.5, 40, 0, 1.05)
    site.put("orchard/tractor", 472.6, 6.2, 330)
    site.put("orchard/apple_cart", 479, 4.4, 300)
    site.put("orchard/apple_cart", 466.6, 23.4, 150)
    site.put("orchard/bales", 468.8, 13.2, 70)
    site.put("orchard/bales", 474.4, 23.0, 175)
    site.put("orchard/bales", 488.6, -13.4, 20)
    site.put("market/stall_fruit", 470.2, 20.4, 330)
    site.put("market/stall_tea", 463.2, 9.8, 285)
    site.put("market/stall_spares", 465, 3.0, 250)
    site.put("orchard/scarecrow", 478.6, 23.4, 190)
    for x, z, yaw in ((491.4, 13, 40), (494.2, 15.6, 200), (496.4, 11.8, 120), (489.8, 19.4, 300), (497, 20.6, 20)):
        site.put("orchard/sheep", x, z, yaw)
    site.put("orchard/hives", 497.6, 26.4, 60)
    for x, z in ((490.6, 24.6), (499, 16.4), (490.2, 8.6), (498.4, 7.4), (488.6, -17.4), (497.6, -16.6)):
        site.put("nature/tree_apple", x, z, x * 70)
    for x, z, yaw in ((492, 30, 30), (495, 33.4, 80), (489.6, 35, 140), (492.4, 38, 10), (486, -18.4, 60)):
        site.put("orchard/round_bale", x, z, yaw)
    for x, z, yaw in ((469.6, 9.4, 40), (470.4, 10.2, 170), (474, 3.2, 90), (461.8, 14.6, 250), (480, 17, 10)):
        site.put("orchard/hen", x, z, yaw)
    for a, b in (((441, -22), (441, 44)), ((441, 44), (502, 44)), ((502, 44), (502, 1.6)), ((502, -11.4), (502, -22)),
                 ((502, -22), (441, -22))):
        site.row("orchard/rail_fence", a, b, 4, gaps=((502, 9.3, 2.2),))
    for row in range(3):
        for k in range(12):
            site.put("nature/tree_apple", 436.5 - 7.5 * row, -24 + 6.4 * k, k * 70 + row * 20)
        for k in range(9):
            site.put("nature/tree_apple", 446 + 6.6 * k, 49.5 + 7 * row, k * 50 + row * 30)
            site.put("nature/tree_apple", 444 + 6.6 * k, -28 - 7 * row, k * 80 + row * 30)
    poles = [(461.6, 24.6), (480.8, 24.6), (481.2, 1.4), (462, -1.8)]
    for k, (x, z) in enumerate(poles):
        site.put("town/flag_pole", x, z, y=-.9)
        tree = (476 + (x - 476) * .14, 12.5 + (z - 12.5) * .14)
        site.string("market/bulbs_10m", 10, tree, (x, z), 4.45)
        site.string("town/bunting_20m", 20, (x, z), poles[(k + 1) % 4], 4.45)
    for x, z in ((497.5, -10.6), (497.5, 1), (446.4, 29.6), (486.4, 36)):
        site.put("market/flag_town", x, z, 180 if z > 20 else 90)


def leisure(site):
    """Northfield and the speed test, where one drives for fun; the terrace that looks over the town."""
    site.put("landmarks/terrace", -266.5, -76, 90, .85)   # level with the path
    site.put("market/stall_tea", -331.2, -71, 69)
    for x, z in ((-325.5, -74), (-332.6, -65.4), (-329.4, -79.6)):
        site.put("market/parasol_sea", x, z, x * 20)
    for x, z, yaw in ((-335.6, -76.4, 60), (-333, -90, 110)):
        site.put("town/bench", x, z, yaw)
    site.put("market/bicycle", -334.8, -72.4, 20)
    for x, yaw in ((107.4, 90), (174.6, 270)):        # the football ground
        site.put("leisure/goal", x, 2, yaw)
    for k in range(9):                                # trees and benches round it, and bunting at the pavilion
        site.put("nature/tree_poplar", 101.5, -28 + 7.4 * k, k * 50)
        site.put("nature/tree_birch", 108 + 8.4 * k, -30, k * 70)
    for x in (120, 130, 152, 162):
        site.put("town/bench", x, 26.6, 180)
    for x in (118, 128, 138, 148, 158, 168):
        site.put("town/flag_pole", x, 29)
        if x < 168:
            site.string("town/bunting_10m", 10, (x, 29), (x + 10, 29), 5.3)
    site.put("leisure/drag_hangar", -115, 331, 180)
    site.put("leisure/drift_hangar", -43, 335, 180)
    for x in (384, 412):
        site.put("leisure/grandstand", x, -107, 180)
    for x in (-140, -90, -66, -20):
        site.put("market/flag_city", x, 303, 180)
        site.put("town/street_lamp", x, 306, 180)
    for x in (368, 428):
        site.put("market/flag_dock", x, -137, 0)
    aprons(site)


def aprons(site):
    """Before the halls: what is painted on the ground, and at its edges one useful thing each ten metres. The middle stays free."""
    for name, x, z, yaw in (("drag", -115, 331, 180), ("drift", -43, 335, 180), ("speed", 398, -107, 180), ("paint", -23, 181, 180),
                            ("repair", 99, 95, 180), ("tuning", -165, 185, 180), ("detailing", 150, 120, 0)):
        site.put("aprons/%s/ground" % name, x, z, yaw, .02)
    site.put("parked/saloon_plum", 159.2, 129.4, 210)     # detailing
    for z in (305.6, 315.6, 325.6):                   # drag
        for x in (-133.8, -96.2):
            site.put("games/barrier_red", x, z, 0)
    for x in (-129.4, -100.6):
        site.put("games/tyre_wall_red", x, 329.9, 180)
    site.put("games/light_tree", -106.6, 315.4, 180)
    for x in (-106.85, -106.35):                      # it has been green since Tuesday
        site.put("games/lamp_small_green", x, 315.26, 180, 1.42)
    site.put("parked/coupe_brass", -102.4, 311.4, 228)
    site.put("market/stall_tea", -100.4, 303.6, 200)
    for z in (318.6, 322.4):
        site.put("town/bench", -98.2, z, 270)
    for z in (305.6, 315.6, 325.6):                   # drift
        for x in (-58.6, -27.4):
            site.put("games/barrier_sea", x, z, 0)
    for z in (318, 322.2, 326.4):
        site.put("games/tyre_wall", -28.4, z, 270)
    for z in (320, 324.2):
        site.put("games/tyre_wall", -57.6, z, 90)
    site.put("parked/hatchback_tomato", -31.6, 319.4, 62)
    for x, yaw in ((374, 90), (384, 90), (412, 90), (422, 90)):     # speed test
        site.put("games/barrier_red", x, -110.6, yaw)
    for x, bars in ((371, 3), (377, 2), (383, 1)):
        site.put("games/brake_%d" % bars, x + 2, -138.6, 180)
    for x, model in ((413.6, "coupe_brass"), (420.2, "saloon_plum"), (381.0, "hatchback_navy")):
        site.put("parked/" + model, x, -115.4, 180)
    site.put("market/stall_spares", 425.4, -124, 270)
    site.put("harbour/container_navy", 71.4, 86, 0)   # behind the repair garage
    site.put("scrap/tyres", 79.2, 93.2, 20)
    for picture, x in (("road", 92.5), ("harbour", 105.5)):
        site.put("town/mural_" + picture, x, 94.92, 180, 1.15, "0.36 0.6 1")
    site.put("town/bench", 105.5, 93.9, 180)
    site.put("nature/planter_long", 92.5, 94.2, 180)
    for x in (-141, -90):
        for z in (314, 328):
            site.put("nature/tree_maple", x, z, x + z * 20)
    for x in (-66, -20):
        for z in (312, 326):
            site.put("nature/tree_birch", x, z, x + z * 20)


def square(site):
    """Dome Square, where the town meets; its middle stays open, since one sees the dome through it from afar."""
    site.put("leisure/fountain", 12, 184, 180)
    for x, yaw in ((-1.5, 90), (25.5, 270)):
        for z in (169, 177, 185, 193, 209, 217):
            site.put("nature/tree_lime", x, z, x + z * 30, 0, 1.05)
        for z in (173, 189, 213):
            site.put("town/bench", x, z, yaw)
        for z in (171.2, 174.8, 187.2, 190.8, 211.2, 214.8):
            site.put("nature/planter_long", x, z, 90)
        for z in (181, 197, 205):
            site.put("town/street_lamp", x, z, yaw)
        site.put("town/litter_bin", x, 179, yaw)
    for model, x, z, yaw in (("stall_flowers", 4, 173, 130), ("stall_tea", 20.6, 192.6, 250), ("parasol_copper", 18.8, 187.4, 10),
                             ("parasol_copper", 21.4, 183.2, 40), ("parasol_sea", 3.4, 188.6, 70), ("bicycle", -2.8, 181.6, 0),
                             ("bicycle", 26.4, 201.4, 20)):
        site.put("market/" + model, x, z, yaw)
    for x, z in ((3.2, 197), (20.8, 197)):
        site.put("nature/pot_green", x, z)
    for x, z, yaw in ((98, 193, 0), (141, 193, 0), (114, 184.6, 180)):      # the school's yard
        site.put("town/bench", x, z, yaw)
    for x in (105, 108, 134, 137):
        site.put("market/bicycle", x, 193.4, 8)
    for x in (92, 104, 140, 152):
        site.put("nature/tree_maple" if x % 24 else "nature/tree_lime", x, 181.4, x * 30)
    site.put("leisure/goal", 150.5, 188, 270, scale=.7)


def forecourt(site):
    """The fuel station's yard: where one drives, where one doesn't, and what stands before the shop."""
    site.put("fuel/ground", 42, 35, 180, .02)
    site.put("fuel/island", 41.1, 43, 180)
    for x, z, yaw in ((29, 46.6, 90), (34.6, 46.6, 90), (29, 31.6, 270), (52, 31.6, 270), (57.6, 46.8, 90)):
        site.put("town/painted_arrow", x, z, yaw, .02)
    for z in (35, 43.2):
        site.put("town/painted_frame", 62.6, z, 90, .02)
    for z in (31.6, 47):
        site.put("nature/planter_long", 64, z, 90)
    site.put("town/bench", 64, 33.8, 270)
    site.put("town/litter_bin", 64, 45.2, 270)
    site.put("market/bicycle", 63.8, 49.2, 10)
    site.put("town/a_board", 60.4, 48.4, 250)
    for x in (34, 50):
        site.put("market/flag_city", x, 25, 0)
    for x, z, yaw in ((59.6, 53.6, 0), (35, 54, 0), (58, 26.4, 90)):          # islands between the rows
        site.put("town/plaza_12m", x, z, yaw, .14, "0.16 1 0.34")
        site.put("nature/tree_birch", x, z, x * 30, .1, .95)
        for along in (-1.2, 1.2):
            ahead, aside = town.forward(yaw)[1] * along, town.forward(yaw)[0] * along
            site.put("nature/shrub_gold", x + aside, z + ahead, x * 50, .1)


def cinema(site):
    """The evening's first meeting place: bulbs over the square, a stand for popcorn, and who waits for friends."""
    for z in (138.6, 161.4):
        site.put("town/flag_pole", -206.4, z, y=-.9)
        site.put("town/flag_pole", -217.6, z, y=-.9)
        site.string("market/bulbs_10m", 10, (-217.6, z), (-206.4, z), 4.45)
        site.put("nature/planter_long", -215.6, z, 0)
        site.put("nature/planter_long", -209, z, 0)
        site.put("town/bench", -212.4, z, 180 if z > 150 else 0)
    for a, b in ((138.6, 145.6), (145.6, 154.4), (154.4, 161.4)):
        site.string("market/bulbs_10m", 10, (-206.4, a), (-206.4, b), 4.45)
    for z in (145.6, 154.4):
        site.put("town/flag_pole", -206.4, z, y=-.9)
    site.put("market/stall_tea", -215.4, 158.6, 130)
    site.put("market/parasol_copper", -209.4, 159, 20)
    site.put("market/parasol_copper", -214.6, 142, 50)
    for x, z, yaw in ((-207.6, 140.8, 80), (-207.6, 141.7, 84), (-207.6, 142.7, 78)):
        site.put("market/bicycle", x, z, yaw)
    site.put("town/a_board", -208.2, 147, 80)
    site.put("town/litter_bin", -207.2, 153.4, 90)
    for z in (143.6, 156.4):
        site.put("nature/pot_green", -218.6, z)
    for x, z in ((-211, 166), (-217.6, 133.6), (-209, 133.4)):
        site.put("nature/tree_lime", x, z, x * 30, 0, 1.05)
    for x, z in ((-221, 165.2), (-215, 164.6), (-222, 134.6), (-213.4, 134.4)):
        site.put("nature/shrub_rose", x, z, x * 20)


def market_place(site):
    """Before the painted silos, where farmers sell what the field gives."""
    poles = [(526.4, -1.6), (541.6, -1.6), (541.6, 13.4), (526.4, 13.4)]
    for k, (x, z) in enumerate(poles):
        site.put("town/flag_pole", x, z, y=-.9)
        site.string("market/bulbs_10m", 10, (x, z), poles[(k + 1) % 4], 4.45)
    for model, x, z, yaw in (("stall_fruit", 531, 21.4, 180), ("stall_flowers", 537.6, 21, 195), ("stall_tea", 543.4, 8, 270),
                             ("parasol_sea", 533, 4, 10), ("parasol_copper", 537.8, 10.4, 40), ("parasol_copper", 530.8, 10.8, 70),
                             ("bicycle", 525, 17.8, 0), ("bicycle", 525.1, 18.8, 4)):
        site.put("market/" + model, x, z, yaw)
    site.put("orchard/tractor", 540.6, -9, 300)
    site.put("orchard/apple_cart", 535.4, -9.8, 280)
    site.put("orchard/bales", 543.6, -5, 80)
    site.put("orchard/bales", 543.2, 25.6, 10)
    for x, z, yaw in ((541.6, 28, 180), (526.4, 28, 180), (544.4, -12, 300)):
        site.put("town/street_lamp", x, z, yaw)
    for z in (27, 45):
        site.floodlight(544.5, z, 90, 38, 520)
    for x, z, yaw in ((524.4, 23.6, 90), (524.4, -8, 90), (534, 28.6, 180)):
        site.put("town/bench", x, z, yaw)
    for x, z in ((524.4, 26), (524.4, -5.4), (545, 14), (545, 2.4)):
        site.put("nature/planter_wood", x, z, 90)


def boatyard(site):
    """Before the shed that builds them, boats wait for paint and a buyer."""
    for model, x, z, yaw in (("laid_up_red", -161.6, -252.4, 205), ("laid_up_navy", -155.4, -255.6, 205), ("beached", -149.2, -258.8, 205),
                             ("laid_up_navy", -117.4, -267.4, 160), ("container_cream", -163.6, -270.4, 90), ("flotsam", -119.4, -255.2, 60),
                             ("flotsam", -151, -269.4, 200), ("drum_table", -143.4, -268.8, 0), ("drum_table", -140.2, -270.6, 0)):
        site.put("harbour/" + model, x, z, yaw)
    for x, z, yaw in ((-146.4, -272.4, 0), (-125.6, -273, 0)):
        site.put("town/bench", x, z, yaw + 180)
    for x, z in ((-133.4, -274.4), (-166, -262)):
        site.put("town/street_lamp", x, z, 0)


def mole(site):
    """The way out to the lighthouse: bulbs lead there, and at its side one fishes, sits and mends nets."""
    last = None
    for k in range(11):
        x = -341 + 11 * k
        at = x, -384 - (x + 352) / 126 * 24 + 2.9     # along the boulders
        site.put("town/flag_pole", *at, y=-.9)
        if last:
            site.string("market/bulbs_10m", 10, last, at, 4.45)
            thing, yaw = (("town/bench", 10), ("harbour/flotsam", 40), ("town/bench", 10), ("nature/planter_wood", 10), ("harbour/drum_table", 30))[k % 5]
            site.put(thing, (last[0] + x) / 2, (last[1] + at[1]) / 2 - .1, yaw)
        last = at
    for k in range(9):
        x = -336 + 12 * k
        site.put("harbour/bollard", x, -372 - (x + 345) / 107 * 16 - 1.3)
    site.put("harbour/gull", -312, -378.2, 40, .72)
    site.put("harbour/gull", -276, -383.6, 170, .72)
    site.put("harbour/gull", -318.4, -383.4, 250)
    site.put("harbour/boat", -316, -368.6, 98, -2)
    site.put("harbour/boat", -286, -373, 98, -2)


# Walls without windows: the building's place and yaw; then for each picture how far right of and ahead of that its
# middle is, how the wall looks from there, the picture, its width and height as parts of the whole, and how high it hangs.
WALLS = [((-165, 185, 180), [(-7.2, -18, 180, "road", 1, 1, .8), (7.2, -18, 180, "harbour", 1, 1, .8), (15, -9, 90, "road", 1, 1, .8),
                             (-15, -9, 270, "harbour", 1, 1, .8)]),
         ((-23, 181, 180), [(0, -18, 180, "road", 1.3, 1, .8)]),
         ((42, 35, 270), [(4, -34.5, 180, "harbour", 1.1, .7, .6)]),
         ((150, 120, 0), [(0, -16, 180, "orchard", 1.1, .9, .7)]),
         ((42, 81.5, 180), [(0, -8.79, 180, "harbour", .46, .56, .2)]),
         ((-115, 331, 180), [(-8, -18, 180, "road", 1.2, 1.1, 1), (8, -18, 180, "orchard", 1.2, 1.1, 1)]),
         ((-43, 335, 180), [(0, -14, 180, "harbour", 1.6, 1.1, 1)]),
         ((384, -107, 180), [(-6.6, -7.7, 180, "road", 1, 1, 1), (6.6, -7.7, 180, "harbour", 1, 1, 1)]),
         ((412, -107, 180), [(-6.6, -7.7, 180, "orchard", 1, 1, 1), (6.6, -7.7, 180, "road", 1, 1, 1)]),
         ((342, 182, 180), [(-14, -36, 180, "orchard", 1.1, 1.2, 1.4), (0, -36, 180, "road", 1.1, 1.2, 1.4),
                            (14, -36, 180, "harbour", 1.1, 1.2, 1.4)]),
         ((132, -114, 0), [(0, -17, 180, "orchard", .2, 1.2, 1.8)])]      # the church's window


def murals(site):
    for (x, z, yaw), pictures in WALLS:
        f, r = town.forward(yaw), town.right(yaw)
        for aside, ahead, turn, picture, wide, high, up in pictures:
            site.put("town/mural_" + picture, x + r[0] * aside + f[0] * ahead, z + r[1] * aside + f[1] * ahead, yaw + turn, up,
                     "%g %g 1" % (wide, high))
    for x, z in ((129.4, -133), (134.8, -133)):       # behind the church
        site.put("nature/shrub_rose", x, z, x * 20)


# Where people stand about by day: x, z and how many talk with each other there. They keep out of the way of cars.
VISITORS = {
    "City Market": [(221.2, 285.4, 2), (224.8, 284.3, 1), (218.4, 283.4, 1), (219.4, 296.4, 2)],
    "Village": [(58.5, -72.3, 2), (57.8, -80.4, 2), (86.6, -69.6, 1)],
    "Dockyard": [(-431.4, -335.9, 2), (-419.6, -335.8, 2), (-428.6, -335, 1), (-409.2, -334.4, 1)],
    "Scrapyard": [(-224.6, 212.2, 2), (-262.4, 199.2, 1)],
    "Auction": [(339, 170.4, 2), (345.6, 174, 2), (336, 176.2, 1)],
    "Town Market": [(469, 7, 2), (473.2, 19, 2), (466.2, 11.4, 1), (473.4, 9.8, 1)],
    "Dome Square": [(8.4, 190.4, 2), (16.4, 178.6, 2), (5.8, 175, 1), (19, 194.8, 1)],
    "Mill": [(-330.6, -69.2, 2)],
    "School": [(112, 189.6, 2), (131, 188.6, 2)],
    "Cinema": [(-215.4, 148.4, 2), (-214.6, 151.6, 1), (-212.2, 154.4, 2), (-210.6, 144.2, 2)],
    "Market Place": [(532.6, 17.6, 2), (538.8, 16.8, 1), (535.4, 7.4, 2), (529.4, 1.8, 1)],
    "Mole": [(-322.4, -377.6, 1), (-301.6, -386, 2), (-282, -384, 1)],
    "Gas Station": [(60.2, 45.6, 2)],
}
PEOPLE = ["bruno", "dan", "edith", "frank", "gina", "hugo", "ines", "kofi", "nora", "otto", "yuna", "omar"]


def visitors(site):
    k = 0
    for groups in VISITORS.values():
        people = []
        for x, z, count in groups:
            x, z = site.out_of_the_way(x, z)
            for n in range(count):
                a, out = math.radians(x * 37 + 360 * n / count), .55 if count > 1 else 0
                people.append((PEOPLE[k % len(PEOPLE)], x + out * math.sin(a), z + out * math.cos(a), math.degrees(a) + 180))
                k += 1
        site.people(people)


ALL = [murals, visitors, square, services, leisure, village, city, dock, scrap, auction, orchard, forecourt, cinema, market_place, boatyard, mole]
