"""People in the moments of a state, side by side, to be photographed by the game.

    python3 art/people/pictures.py Talk0 rosa 6           writes assets/templates/pictures/Talk0.xml
    ./play --shot pictures/Talk0 FILE.png --size 1600x600

The state may be one of the homeless man's (his name is tom).  These templates don't belong into a commit.
"""
import os
import sys

FOLDER = os.path.join(os.path.dirname(os.path.realpath(__file__)), "..", "..", "assets", "templates", "pictures")
GAP, TURN = .85, -25

if __name__ == "__main__":
    state, who, count = sys.argv[1], sys.argv[2], int(sys.argv[3])
    people = ""
    for k in range(count):
        people += ('    <object name="%s" template="townspeople/%s" position="%.2f 0 0" rotation="0 %d 0"><Animator '
                   'firstState="%s" firstMoment="%.3f" speed="0"/></object>\n'
                   % (who, who, ((count - 1) / 2 - k) * GAP, TURN, state, min(k / (count - 1), .999)))
    os.makedirs(FOLDER, exist_ok=True)
    with open(os.path.join(FOLDER, state + ".xml"), "w") as file:
        file.write('<object name="%s">\n  <object name="Row" rotation="0 -35 0">\n%s  </object>\n</object>\n' % (state, people))
