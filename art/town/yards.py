"""The ground around the places where an evening is played, and what grows and stands at its edges.

ground.py takes the surfaces, sites.py calls furnish(). Places are the plan's: x east, z north. What belongs to one level
of dealership or home stands in that level's template.
"""
from plots import Plot

# Each plot is a lawn with a yard in it, and a way to the street.
LAWNS = [(-134, 160, -40, 246), (-254, 64, -211, 127), (66, 71.5, 132, 140), (136, 100, 164, 140), (23, 23, 82, 56),
         (23, -8, 82, 21), (23, 73.5, 62, 96), (-37, 160, -9, 204), (-187, 160, -138, 212),
         (-146, 300, -84, 352), (-72, 300, -14, 352), (364, -140, 432, -92)]
YARDS = [("Asphalt", (68.6, 73.2, 131, 138.6)), ("Asphalt", (73, 138.6, 83, 140.6)), ("Asphalt", (122.4, 69.4, 131, 73.2)),
         ("Paving", (140, 119, 161, 140.6)),
         ("Asphalt", (24.8, 24.8, 80.4, 54.4)), ("Asphalt", (17.6, 45.6, 24.8, 54.4)),
         ("Asphalt", (24.8, -3, 78, 19)), ("Asphalt", (17.6, 3.6, 24.8, 12.4)),
         ("Asphalt", (24.8, 75, 60.4, 93)), ("Asphalt", (25.6, 69.4, 34.4, 75)),
         ("Paving", (-35.4, 159.4, -10.6, 181.2)), ("Asphalt", (-185.4, 159.4, -139.6, 185.4)),
         ("Asphalt", (-134.6, 299.4, -95.4, 331.4)), ("Asphalt", (-59.4, 299.4, -26.6, 335.4)),
         ("Asphalt", (367, -135.4, 429, -106.4)), ("Asphalt", (380, -140.8, 390, -135.4)),
         ("Yard", (-211.2, 71.6, -205.3, 80.6)),
         ("Herringbone", (1.6, 167, 22.4, 195)), ("Herringbone", (1.6, 211, 22.4, 220)),
         ("Asphalt", (92, 183, 153, 194.4)), ("Paving", (118, 175, 125, 183))]


def ground():
    plot = Plot(0, 0)
    for lawn in LAWNS:
        plot.area(*lawn, "Lawn", 0)
    for paint, yard in YARDS:
        plot.area(*yard, paint, 2, "kerb", .18)
    return plot
