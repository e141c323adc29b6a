"""Every icon and every stretchable panel of the interface, as SVG.

An icon is a few words on a field of 100 x 100 with a margin of 7, x to the right, y down. A slash starts a new
layer with an ink outline of its own; shapes in one layer melt into one outline.

    c COLOUR x y radius               circle
    e COLOUR x y rx ry [turn]         ellipse
    r COLOUR x y width height round [turn]   rectangle
    p COLOUR path                     closed SVG path
    l COLOUR thickness x y x y ...    thick line with round ends
    a COLOUR thickness x y radius from to    arc, degrees clockwise from the right
    s COLOUR x y outer inner points [turn]   star; many points make a hit
    f COLOUR head neck hip arm arm leg leg   figure, joints as x,y; limbs as joint,end
                                      with * in front: the limb that hits, drawn in gold
A minus in front (-l, -c ...) draws without outline: for details on top.
"""
import math

INK = "#121433"
COLOURS = {  # light side, shaded side
    "ink": ("#2A2E5E", INK), "paper": ("#FFF8E7", "#E4D9C4"), "gold": ("#FFD11A", "#F29A00"),
    "red": ("#FF6B45", "#D93A1A"), "blue": ("#4AA3FF", "#1F6FE0"), "violet": ("#A371FF", "#7440E0"),
    "mint": ("#3DE0B8", "#12A885"), "grey": ("#D5DBEE", "#A3ADCC"), "steel": ("#8A95BA", "#5E6890"),
    "brown": ("#C98250", "#95552B"), "pink": ("#FFB3C4", "#F0809B"), "sky": ("#C4EAFF", "#86C6F0"),
}
OUTLINE = 4.4

INTERFACE = """
coin         | c gold 50 50 40 / -a paper 5 50 50 30 185 265 / -l ink 9 62 37 55 32 45 32 38 39 43 47 57 53 62 61 55 68 45 68 38 63 ; -l ink 7 50 24 50 76
coins        | e gold 50 76 32 13 ; r gold 18 64 64 12 2 / e gold 50 62 32 13 / e gold 46 50 32 13 ; r gold 14 38 64 12 2 / e gold 46 36 32 13 / -e paper 46 35 17 5
coin_bag     | p gold M34 32 C8 52 8 88 50 88 C92 88 92 52 66 32 Z / p gold M30 14 L42 20 L50 12 L58 20 L70 14 L64 32 L36 32 Z / l brown 7 33 33 67 33 / -l paper 7 59 51 50 47 42 52 57 62 50 71 41 67 ; -l paper 5 50 42 50 76
hammer       | l brown 12 34 84 58 40 / p steel M24 22 L62 8 L86 26 L80 44 L60 40 L34 48 Z / -l grey 4 34 25 60 16
hammers      | l brown 10 24 84 52 42 / p steel M22 30 L52 14 L74 30 L68 44 L52 42 L34 50 Z / l brown 10 78 84 52 34 / p gold M82 26 L48 8 L30 20 L36 36 L52 34 L72 46 Z
heart        | p red M50 88 C4 56 6 16 32 16 C42 16 48 22 50 30 C52 22 58 16 68 16 C94 16 96 56 50 88 Z / -e paper 30 34 6 9 35
star         | s gold 50 53 44 21 5 -90
lock         | a grey 11 50 42 18 180 360 ; l grey 11 32 42 32 56 68 56 68 42 / r gold 20 46 60 42 9 / -c ink 50 62 7 ; -l ink 7 50 64 50 75
unlocked     | a grey 11 62 36 18 180 345 ; l grey 11 44 36 44 52 / r mint 20 46 60 42 9 / -c ink 50 62 7 ; -l ink 7 50 64 50 75
gear         | s grey 50 50 43 31 9 / c grey 50 50 30 / c ink 50 50 12
sound        | p paper M12 38 L28 38 L50 18 L50 82 L28 62 L12 62 Z / a gold 8 52 50 16 -42 42 / a gold 8 52 50 32 -42 42
sound_off    | p grey M12 38 L28 38 L50 18 L50 82 L28 62 L12 62 Z / l red 10 62 38 86 62 ; l red 10 86 38 62 62
music        | l paper 9 38 74 38 24 78 14 78 64 / e paper 28 75 13 10 -20 / e paper 68 66 13 10 -20 / -l gold 7 40 34 76 25
music_off    | l grey 9 38 74 38 24 78 14 78 64 / e grey 28 75 13 10 -20 / e grey 68 66 13 10 -20 / l red 10 16 16 86 86
home         | p paper M20 46 L50 20 L80 46 L80 86 L20 86 Z / l red 11 12 48 50 16 88 48 / r blue 41 58 18 28 3
retry        | a paper 13 50 52 28 -20 250 / p paper M56 4 L86 26 L54 44 Z
play         | p paper M26 14 L84 50 L26 86 Z
pause        | r ink 22 16 20 68 6 ; r ink 58 16 20 68 6
arrow_right  | p gold M14 36 L50 36 L50 14 L90 50 L50 86 L50 64 L14 64 Z
arrow_left   | p gold M86 36 L50 36 L50 14 L10 50 L50 86 L50 64 L86 64 Z
arrow_up     | p gold M36 86 L36 50 L14 50 L50 10 L86 50 L64 50 L64 86 Z
arrow_down   | p gold M36 14 L36 50 L14 50 L50 90 L86 50 L64 50 L64 14 Z
advert       | l grey 7 36 9 50 26 64 9 / r grey 6 24 88 62 12 / -r violet 16 33 68 44 6 / p paper M40 40 L64 55 L40 70 Z
gift         | r red 16 44 68 44 5 / r red 10 30 80 18 5 / r gold 43 30 14 58 2 / a gold 8 37 21 10 0 360 ; a gold 8 63 21 10 0 360
trophy       | a gold 8 24 34 14 90 270 ; a gold 8 76 34 14 270 450 / p gold M24 12 L76 12 C78 44 68 58 50 60 C32 58 22 44 24 12 Z / r gold 44 58 12 18 2 ; r brown 28 74 44 14 4 / -s paper 50 34 12 6 5 -90
ticket       | p violet M8 30 L92 30 L92 42 C82 42 82 58 92 58 L92 70 L8 70 L8 58 C18 58 18 42 8 42 Z / -l paper 3 66 34 66 66 / -s paper 40 51 15 7 5 -90
skull        | p paper M50 10 C86 10 92 46 74 62 L72 84 L28 84 L26 62 C8 46 14 10 50 10 Z / -c ink 35 45 10 ; -c ink 65 45 10 ; -p ink M50 55 L56 66 L44 66 Z ; -l ink 4 42 74 42 84 ; -l ink 4 58 74 58 84
elevator     | r steel 14 10 72 80 6 / r gold 22 28 26 62 2 / r gold 52 28 26 62 2 / -p paper M35 38 L43 52 L27 52 Z ; -p paper M65 68 L57 54 L73 54 Z / -l mint 6 36 19 64 19
close        | l paper 16 26 26 74 74 ; l paper 16 74 26 26 74
check        | l mint 17 18 54 40 76 82 26
tick         | l paper 17 18 54 40 76 82 26
plus         | l paper 18 50 18 50 82 ; l paper 18 18 50 82 50
minus        | l paper 18 18 50 82 50
help         | l gold 14 32 34 38 20 56 18 68 30 64 44 50 54 50 60 / c gold 50 82 9
info         | c blue 50 50 40 / -c paper 50 30 7 ; -l paper 11 50 48 50 72
dice         | r paper 16 18 66 66 14 -8 / -c ink 33 38 7 ; -c ink 50 50 7 ; -c ink 66 62 7 ; -c ink 62 34 7 ; -c ink 37 66 7
clock        | c paper 50 50 39 / -l ink 7 50 26 50 51 66 60 / -c red 50 50 5
calendar     | r paper 14 18 72 70 8 / r red 14 18 72 20 7 / l ink 7 32 10 32 24 ; l ink 7 68 10 68 24 / -s gold 50 62 19 9 5 -90
crown        | p gold M12 80 L8 30 L30 48 L50 14 L70 48 L92 30 L88 80 Z / -c red 50 64 6 ; -c blue 28 66 5 ; -c blue 72 66 5
medal        | p blue M30 8 L48 8 L58 40 L42 46 Z ; p red M70 8 L52 8 L42 40 L58 46 Z / c gold 50 64 25 / -s paper 50 65 14 7 5 -90
bolt         | p gold M58 6 L18 56 L44 56 L36 94 L82 40 L54 40 Z
fist         | r pink 34 58 34 34 6 / r pink 18 20 19 44 9 / r pink 34 16 19 46 9 / r pink 50 18 19 46 9 / r pink 66 24 18 40 9 / r pink 20 50 46 19 9 8
heroes       | l ink 7 34 6 50 26 66 6 / r paper 18 22 64 70 8 / c blue 50 48 13 ; p blue M28 82 C28 62 72 62 72 82 Z / -l red 8 40 30 60 30
upgrades     | l grey 8 50 30 50 50 22 50 22 72 ; l grey 8 50 50 78 50 78 72 / r gold 34 10 32 26 5 / r paper 8 64 28 24 5 / r blue 64 64 28 24 5
missions     | r brown 16 14 68 76 8 / r paper 24 24 52 58 3 / r steel 36 8 28 16 5 / -l mint 6 32 40 37 46 45 35 ; -l mint 6 32 60 37 66 45 55 ; -l steel 5 53 41 68 41 ; -l steel 5 53 61 68 61
shop         | p paper M18 44 L82 44 L82 88 L18 88 Z / p red M14 14 L86 14 L94 42 L6 42 Z / -p paper M32 14 L42 14 L38 42 L28 42 Z ; -p paper M58 14 L68 14 L72 42 L62 42 Z / r blue 30 56 40 32 3
coop         | c blue 32 30 14 ; p blue M8 86 C8 48 56 48 56 86 Z / c violet 68 34 14 ; p violet M44 90 C44 52 92 52 92 90 Z
company      | r grey 16 26 40 64 4 / r blue 44 10 42 80 4 / -r paper 54 22 9 10 1 ; -r paper 68 22 9 10 1 ; -r paper 54 40 9 10 1 ; -r paper 68 40 9 10 1 ; -r gold 59 66 13 24 1 ; -r paper 25 38 9 10 1 ; -r paper 25 56 9 10 1
office       | l brown 8 20 88 20 60 80 60 80 88 / r steel 34 18 44 32 5 / -r sky 40 24 32 20 2 / l steel 8 56 50 56 58 / r gold 14 46 14 14 3
folder       | p gold M8 22 L40 22 L48 32 L92 32 L92 82 L8 82 Z / r paper 18 40 64 36 2 3 / p gold M8 48 L92 48 L86 86 L14 86 Z
trash        | p grey M22 30 L78 30 L72 90 L28 90 Z / r grey 14 18 72 13 5 ; r grey 38 9 24 12 4 / -l steel 6 41 42 43 78 ; -l steel 6 59 42 57 78
pencil       | p gold M20 66 L64 22 L80 38 L36 82 Z / p paper M20 66 L36 82 L12 90 Z / p pink M64 22 L74 12 L90 28 L80 38 Z / -l ink 5 13 88 16 86
keyboard     | r paper 6 28 88 48 9 / -l steel 8 20 43 22 43 ; -l steel 8 38 43 40 43 ; -l steel 8 56 43 58 43 ; -l steel 8 76 43 78 43 ; -l steel 8 28 62 72 62
touch        | a gold 7 46 30 22 150 390 / p paper M38 30 C38 20 54 20 54 30 L54 52 L74 56 C84 58 84 66 80 78 L76 92 L42 92 L24 68 C20 60 28 54 38 62 Z
display      | r steel 8 16 84 56 7 / -r sky 16 24 68 40 3 / r steel 40 72 20 12 1 ; r steel 28 82 44 9 4 / -p gold M26 56 L42 36 L54 50 L62 42 L74 56 Z
shield       | p blue M50 8 L86 20 C86 58 74 80 50 92 C26 80 14 58 14 20 Z / -l paper 9 34 48 46 60 66 36
swole        | p pink M10 84 C6 60 16 30 26 16 L44 14 L46 30 L36 36 C40 44 40 48 40 52 C56 36 84 42 90 62 C92 78 80 88 62 90 Z / -a red 4 60 62 15 200 320 / s gold 78 24 18 8 7
swap         | p gold M10 34 L54 34 L54 20 L86 42 L54 62 L54 50 L10 50 Z / p blue M90 68 L46 68 L46 54 L14 74 L46 94 L46 84 L90 84 Z
purge        | r paper 24 12 52 46 4 / -l steel 5 34 24 66 24 ; -l steel 5 34 36 60 36 / r steel 12 52 76 22 6 / p paper M26 74 L34 74 L32 92 L24 92 Z ; p paper M42 74 L50 74 L50 92 L42 92 Z ; p paper M58 74 L66 74 L68 92 L60 92 Z / -c red 76 63 4
pin_left     | r sky 30 12 56 76 4 / -l paper 6 58 14 58 86 ; -l paper 6 32 50 84 50 / p gold M6 42 L6 58 L26 58 L26 72 L50 50 L26 28 L26 42 Z
pin_right    | r sky 14 12 56 76 4 / -l paper 6 42 14 42 86 ; -l paper 6 16 50 68 50 / p gold M94 42 L94 58 L74 58 L74 72 L50 50 L74 28 L74 42 Z
pin_both     | r sky 26 12 48 76 4 / -l paper 6 50 14 50 86 ; -l paper 6 28 50 72 50 / p gold M4 42 L4 58 L18 58 L18 70 L38 50 L18 30 L18 42 Z ; p gold M96 42 L96 58 L82 58 L82 70 L62 50 L82 30 L82 42 Z
box          | p brown M14 38 L86 38 L80 92 L20 92 Z / p mint M28 38 C20 12 38 8 42 36 Z ; p mint M42 36 C40 4 60 6 54 36 Z / r paper 58 18 18 22 3 / p brown M8 34 L92 34 L92 48 L8 48 Z / -r ink 40 60 20 8 4
link         | a blue 9 50 76 16 215 325 / a blue 9 50 76 36 215 325 / a blue 9 50 76 56 222 318 / c gold 50 78 9
"""

MOVES = """
punch            | Jab                  | f paper 30,20 34,36 32,60 24,48,36,44 *54,38,78,36 22,76,16,92 46,74,50,92 / s red 88 34 11 5 8
hook             | Hook                 | a sky 8 46 44 36 -75 10 / f paper 28,24 32,38 30,62 20,48,30,52 *48,28,70,44 20,76,12,92 44,76,48,92 / s red 80 52 12 5 8
uppercut         | Uppercut             | a sky 8 40 48 38 -45 50 / f paper 34,30 36,44 34,64 22,54,34,58 *60,52,64,24 24,78,16,92 48,76,50,92 / s red 68 12 12 5 8
rising_uppercut  | Corner Office Punch  | l sky 7 28 92 28 74 ; l sky 7 42 94 42 82 / f paper 44,30 44,44 40,62 28,54,36,64 *58,32,62,10 34,74,26,86 56,64,50,78 / s red 74 12 13 6 8
punch_spin       | Revolving Door       | a blue 8 50 50 38 130 330 / p blue M82 18 L92 40 L68 36 Z / f paper 48,24 48,40 48,62 *30,40,12,44 62,44,74,54 40,76,34,92 58,76,62,92
punch_both_sides | Two-Way Feedback     | f paper 50,22 50,38 50,62 *34,38,18,38 *66,38,82,38 40,76,34,92 60,76,66,92 / s red 9 36 9 4 8 ; s red 91 36 9 4 8
hundred_palms    | Hundred Emails       | f paper 22,26 24,42 22,64 16,54,26,58 34,46,42,48 14,78,10,92 32,78,34,92 / l gold 11 52 20 74 16 / l gold 11 56 38 84 36 / l gold 11 56 56 84 60 / l gold 11 50 74 74 82
big_punch        | Serious Meeting      | s red 52 50 46 30 11 / r paper 46 62 22 32 4 / r gold 24 26 17 38 8 / r gold 38 22 17 40 8 / r gold 52 24 17 40 8 / r gold 66 30 15 34 7 / r gold 26 54 42 17 8 8
elbow_slam       | Elbow Room           | l sky 7 64 8 64 24 ; l sky 7 78 12 78 28 / f paper 36,22 40,38 36,62 26,50,22,62 *64,58,48,36 26,78,18,92 48,76,52,92 / s red 70 70 12 5 8
ground_slam      | Foot Down, Fist Down | f paper 42,26 46,40 36,58 30,52,24,64 *62,54,60,74 24,68,14,88 48,72,42,90 / s red 62 82 13 6 9 / l gold 6 80 74 92 66 ; l gold 6 84 86 94 86
chop             | Budget Cut           | a sky 8 44 50 34 -80 0 / f paper 32,22 34,38 32,62 24,52,34,56 *54,42,78,54 22,76,14,92 44,76,50,92 / l red 7 88 42 88 70
slap             | Slap on the Wrist    | l sky 7 10 34 26 34 ; l sky 7 6 50 22 50 / p gold M30 92 L36 60 C26 52 26 40 36 42 L42 48 L40 18 C40 8 50 8 51 18 L53 38 L56 14 C58 5 67 7 67 16 L66 40 L72 22 C75 14 84 17 82 26 L76 64 L66 92 Z / s red 88 54 11 5 8
clothesline      | Clothesline          | l sky 7 4 30 16 30 ; l sky 7 2 58 14 58 / f paper 38,20 40,36 32,60 *62,34,88,34 26,44,20,56 18,74,8,86 48,72,60,90
shoulder_charge  | Push for Results     | l sky 7 4 40 18 40 ; l sky 7 2 56 14 56 / f paper 54,28 50,42 34,58 *68,46,56,60 40,56,50,68 22,70,10,84 48,70,54,90 / s red 82 42 14 6 8
thunder_clap     | Round of Applause    | p gold M50 2 L40 24 L50 24 L44 42 L62 18 L52 18 L58 2 Z / f paper 50,54 50,66 50,80 *30,62,46,42 *70,62,54,42 42,88,38,94 58,88,62,94
kick             | Kick Upstairs        | f paper 26,22 30,38 34,60 18,46,12,36 44,46,52,40 *54,56,80,46 32,78,28,93 / s red 89 42 11 5 8
knee             | Knee-Jerk Reaction   | f paper 36,22 40,38 40,60 52,46,62,40 28,50,24,60 *66,50,60,72 36,78,32,93 / s red 78 44 12 5 8
groin_kick       | Below the Line       | a red 6 76 56 13 0 360 ; c red 76 56 4 / f paper 26,20 28,36 30,60 18,46,10,40 38,48,46,44 *46,62,66,58 28,78,24,93
drop_kick        | Exit Interview       | l sky 7 6 62 18 62 ; l sky 7 10 76 22 76 / f paper 18,36 30,44 46,50 22,56,12,62 34,58,30,70 *62,44,80,42 *62,56,80,56 / s red 90 48 11 5 8
spin_kick        | Round Trip           | a blue 8 48 52 40 40 200 / p blue M4 50 L18 30 L30 50 Z / f paper 34,18 38,34 44,56 26,42,16,48 50,40,58,30 *62,50,86,42 42,76,40,93
bicycle_kick     | Bike to Work         | a sky 8 52 46 38 200 330 / f paper 24,70 32,60 46,56 20,52,12,42 34,74,42,86 *56,38,76,22 58,64,72,58 / s red 84 14 11 5 8
stamp_kick       | Stamp of Approval    | l sky 7 34 8 34 18 ; l sky 7 70 10 70 22 / f paper 52,18 52,32 50,50 38,36,26,28 66,36,76,28 *52,62,52,76 36,60,32,72 / s red 52 82 13 6 9
somersault       | Flip Chart           | a blue 8 50 50 40 150 400 / p blue M92 64 L74 88 L66 62 Z / f paper 36,52 44,42 58,42 36,36,46,30 50,56,60,58 *70,52,58,62 68,34,76,46
stampede         | Rush Hour            | f grey 24,22 28,36 24,56 36,44,42,38 20,44,12,50 36,66,40,80 14,66,4,76 / f paper 60,22 62,38 56,60 74,46,82,38 50,48,42,56 *72,68,70,90 42,72,30,84
headbutt         | Heads Together       | f paper 22,46 30,44 36,62 28,54,20,62 44,54,50,62 26,76,18,92 46,76,48,92 / c gold 52 34 15 / s red 76 30 15 7 9
head_torpedo     | Headhunter           | l sky 7 6 36 22 36 ; l sky 7 2 50 16 50 ; l sky 7 6 64 22 64 / f paper 44,52 54,50 34,50 42,62,30,66 42,40,30,36 22,46,10,46 22,56,10,58 / c gold 72 50 16 / s red 90 50 8 4 8
choke            | Remote Management    | f red 76,20 76,34 76,54 64,42,66,28 88,42,86,28 70,66,66,78 82,66,86,78 / a violet 6 76 33 13 0 360 / f paper 20,26 24,42 22,64 14,54,18,64 *34,40,48,34 16,78,12,92 32,78,36,92
flex             | Show of Strength     | f paper 50,24 50,40 50,64 *26,44,24,22 *74,44,76,22 40,78,36,93 60,78,64,93 / s red 12 16 9 4 7 ; s red 88 16 9 4 7
dodge            | Avoid Eye Contact    | f sky 30,24 32,38 32,60 24,50,30,56 42,48,46,54 26,76,22,92 40,76,42,92 / f paper 66,34 62,46 52,62 52,54,44,48 74,56,82,62 42,76,32,90 64,76,70,92
teleport         | Working from Home    | a violet 7 26 78 16 0 360 / a violet 7 74 22 16 0 360 / p gold M40 74 C58 74 62 62 60 50 L70 50 L55 32 L40 50 L50 50 C51 60 46 64 40 64 Z / -c paper 26 78 6 ; -c paper 74 22 6
box_throw        | Special Delivery     | l sky 7 4 40 18 40 ; l sky 7 2 60 16 60 / r brown 28 26 54 50 4 12 / -l gold 9 60 28 50 76 / -l paper 5 62 62 72 64
mail_bomb        | Urgent Mail          | r paper 12 34 68 50 5 / l steel 5 14 38 46 62 78 38 / c red 46 64 10 / l brown 6 76 34 84 20 / s gold 88 14 12 5 8
coffee_cup       | Hot Feedback         | a paper 8 70 56 14 270 450 / p paper M22 34 L70 34 L64 86 L28 86 Z / e brown 46 35 24 7 / l sky 6 36 22 40 14 36 6 ; l sky 6 54 22 58 14 54 6 / -r red 33 54 27 12 3
glue             | Team Bonding         | r paper 30 36 40 54 9 / p red M40 36 L46 10 L54 10 L60 36 Z / -r blue 36 52 28 20 3 / p mint M68 20 C90 22 92 44 84 46 C78 48 80 34 66 34 Z
knife            | Letter Opener        | p grey M38 54 L82 8 L90 16 L50 66 Z / l gold 11 30 52 50 72 / l brown 13 16 84 36 64
ninja_star       | Performance Star     | s steel 50 50 45 14 4 15 / c ink 50 50 9 / a sky 6 50 50 44 -60 -20 ; a sky 6 50 50 44 120 160
stapler          | Stapler              | r steel 10 70 78 13 5 / p red M16 56 L22 38 C40 26 70 30 90 44 L88 58 Z / l grey 6 72 64 72 72 / -l paper 5 32 42 62 42
pistol           | Quick Question       | p steel M12 28 L86 28 L86 48 L52 50 L46 60 L40 86 L18 86 L26 52 L12 50 Z / -l grey 5 22 36 76 36 / a steel 5 52 54 9 0 150
machine_gun      | Rapid Response       | p steel M6 38 L70 38 L70 54 L52 54 L50 74 L38 74 L40 54 L24 56 L6 66 Z / l steel 8 70 44 92 44 / p brown M28 54 L36 54 L30 80 L18 80 Z / s gold 92 44 8 3 7
minigun          | Open-Plan Solution   | r steel 10 36 34 34 8 / l steel 8 44 40 90 40 / l steel 8 44 53 90 53 / l steel 8 44 66 90 66 / r gold 70 34 9 38 3 / l brown 9 24 36 24 20 42 20
taser            | Energising Talk      | r gold 12 40 44 24 6 ; p gold M18 60 L36 60 L32 88 L14 88 Z / l steel 7 56 46 64 46 ; l steel 7 56 58 64 58 / l sky 6 68 52 76 40 80 58 92 44
cannonball       | Golden Parachute     | l sky 7 8 74 26 60 ; l sky 7 16 88 34 74 / c ink 60 42 30 / -a grey 6 58 40 19 190 260
chainsaw         | Deep Cuts            | r grey 38 38 56 20 9 / -l steel 5 48 44 86 44 / p red M8 34 L44 34 L44 72 L8 72 Z / a ink 8 26 34 14 180 360 / -c gold 25 54 7
axe              | Getting the Axe      | l brown 11 26 90 62 18 / p grey M52 16 C68 2 84 10 92 20 C94 42 82 54 68 58 C70 46 62 42 46 38 Z / -l paper 5 86 24 82 42
sledgehammer     | Nail the Deadline    | a sky 8 44 60 42 -100 -40 / l brown 11 18 84 56 46 / r steel 42 18 30 46 6 42 / s red 84 62 12 5 8
broom            | Street Sweeper       | l brown 9 24 8 52 56 / p gold M42 56 L64 46 L88 76 L54 92 Z / l red 8 42 58 64 48 / -l brown 4 62 66 70 80 ; -l brown 4 70 62 80 74
grenade          | Hot Potato           | c mint 48 60 29 / r steel 38 22 20 14 3 / l steel 8 56 24 76 34 74 54 / a gold 6 28 24 9 0 360 / -l ink 4 30 52 66 52 ; -l ink 4 30 68 66 68 ; -l ink 4 48 40 48 82
banana           | Slippery Slope       | p gold M52 14 L62 12 L64 34 C72 46 92 52 92 68 C80 72 68 62 60 52 C62 68 60 82 50 92 C42 82 42 66 46 50 C38 62 22 70 8 66 C12 50 36 48 52 32 Z / -l brown 7 55 14 59 13
energy_ball      | Synergy              | a sky 7 28 50 20 120 240 ; l sky 7 4 50 14 50 / c blue 60 50 30 / -c sky 60 50 19 / -c paper 60 50 10 / s paper 88 18 9 3 4
shockwave        | Ripple Effect        | f paper 20,28 22,44 20,64 14,54,10,64 *34,44,46,42 14,78,10,92 30,78,32,92 / a sky 8 38 44 22 -50 50 / a blue 8 38 44 36 -50 50 / a violet 8 38 44 50 -45 45
fart             | Silent Notice        | f paper 66,24 64,40 60,60 74,50,82,56 54,48,48,40 70,74,66,92 52,76,50,92 / c mint 32 68 13 ; c mint 18 62 11 ; c mint 22 78 12 ; c mint 36 54 9
burp             | After-Lunch Speech   | c pink 28 46 22 / e ink 42 52 8 10 / -c ink 30 38 4 / c mint 66 52 12 ; c mint 82 46 13 ; c mint 80 62 10
coffee_sip       | Coffee Break         | c pink 32 40 25 / -c ink 38 34 5 / p paper M48 48 L82 38 L88 70 L62 78 Z / a paper 7 84 54 10 280 430 / l sky 6 66 28 70 20 66 10 / l mint 9 24 72 24 92 ; l mint 9 14 82 34 82
energy_drink     | Second Wind          | r blue 30 20 40 66 7 / r grey 34 12 32 12 4 / p gold M56 30 L38 56 L50 56 L44 76 L62 48 L51 48 Z
powder_snort     | Sugar Rush           | p pink M30 8 C52 8 62 22 62 38 L74 56 C72 66 62 66 54 64 L30 64 Z / -l ink 4 56 58 62 58 / l paper 9 44 86 90 86 / l sky 5 62 70 62 78 ; l sky 5 74 70 74 78
shout            | All-Hands Call       | p red M14 40 L34 40 L72 16 L72 84 L34 62 L14 62 Z / l ink 9 30 64 36 84 / l gold 8 82 30 94 22 ; l gold 8 84 50 97 50 ; l gold 8 82 70 94 78
brag             | Humble Brag          | p paper M10 14 L90 14 L90 66 L46 66 L26 88 L28 66 L10 66 Z / s gold 50 41 22 10 5 -90
gossip           | Water Cooler Talk    | p sky M6 12 L62 12 L62 46 L30 46 L16 60 L18 46 L6 46 Z / p violet M38 40 L94 40 L94 76 L82 76 L84 92 L66 76 L38 76 Z / -c paper 52 58 5 ; -c paper 66 58 5 ; -c paper 80 58 5
black_hole       | Bottomless Inbox     | a violet 9 50 50 38 0 250 / a blue 8 50 50 27 120 380 / c ink 50 50 17 / -c paper 82 22 4 ; -c paper 14 30 3
garbage          | Take Out the Trash   | p steel M34 30 C8 48 10 90 50 90 C90 90 92 48 66 30 Z / p steel M32 12 L50 22 L68 12 L62 32 L38 32 Z / l gold 6 36 32 64 32 / l mint 5 12 24 18 16 14 8 ; l mint 5 84 24 90 16 86 8
mob              | Team Building        | c grey 24 38 12 ; p grey M6 80 C6 50 42 50 42 80 Z / c grey 76 38 12 ; p grey M58 80 C58 50 94 50 94 80 Z / c gold 50 32 15 ; p gold M26 90 C26 46 74 46 74 90 Z
fired            | You're Fired         | p gold M50 4 C56 22 80 30 80 60 C80 82 66 94 50 94 C34 94 20 82 20 60 C20 46 28 40 32 28 C38 34 42 36 42 40 C48 30 50 18 50 4 Z / r paper 33 50 34 36 3 -6 / -l red 6 41 60 59 78 ; -l red 6 59 58 43 80
reload           | Restock              | a gold 9 50 50 38 -60 200 / p gold M56 2 L84 18 L56 36 Z / r steel 38 34 24 34 4 / -l grey 5 44 44 56 44 ; -l grey 5 44 56 56 56
confuse          | Mixed Messages       | c pink 50 56 32 / -l ink 5 32 44 44 56 ; -l ink 5 44 44 32 56 ; -l ink 5 56 44 68 56 ; -l ink 5 68 44 56 56 ; -l ink 5 40 74 47 70 53 76 61 71 / s gold 20 18 11 5 5 -90 / s gold 80 18 11 5 5 -90
egg_sandwich     | Egg Mayo Lunch       | p paper M8 50 L62 18 L92 50 Z / r paper 8 72 84 14 4 / r mint 6 64 88 9 4 / r gold 10 54 80 11 4 / r paper 8 42 84 13 4 / l mint 6 24 26 18 18 24 8 ; l mint 6 40 22 34 14 40 6
point            | Pointing Fingers     | r blue 6 40 22 38 4 / p pink M28 42 L50 36 L90 38 C98 40 98 50 90 52 L62 52 L62 76 C60 84 36 84 28 78 Z / -l red 4 42 62 60 62 ; -l red 4 42 71 58 71
body_odour       | Personal Space       | f paper 50,30 50,46 50,66 *30,34,24,14 66,54,70,66 42,80,38,94 58,80,62,94 / l mint 6 12 40 18 50 12 60 ; l mint 6 30 52 36 60 30 70 ; l mint 6 80 24 86 34 80 44
chair_throw      | Musical Chairs       | l sky 7 4 34 16 34 ; l sky 7 4 54 14 54 / l blue 15 36 16 42 50 70 46 / l steel 7 56 54 60 72 ; l steel 7 40 80 60 72 82 74 / c ink 40 84 5 ; c ink 82 78 5
keyboard_smash   | Strongly Worded Mail | r paper 8 34 74 30 6 -24 / -l steel 6 24 56 26 55 ; -l steel 6 36 50 38 49 ; -l steel 6 48 45 50 44 ; -l steel 6 60 40 62 39 ; -l steel 6 36 62 64 50 / s red 82 70 15 7 9
paper_plane      | Forward to All       | p paper M8 48 L94 12 L66 86 L48 60 Z / p grey M94 12 L48 60 L44 84 L34 56 Z / l sky 6 8 72 22 66 ; l sky 6 14 88 30 78
rejected_stamp   | Rejected             | c brown 50 18 12 / l brown 13 50 26 50 44 / r steel 18 44 64 18 6 / l red 9 20 78 80 78 ; l red 9 20 90 62 90
desk_flip        | Table the Motion     | r brown 22 30 64 13 4 28 / l steel 7 34 40 22 66 ; l steel 7 74 62 64 88 / r steel 62 6 26 20 4 40 / l sky 6 10 22 20 12 ; l sky 6 6 40 14 30
fire_extinguisher| Cool Down            | r red 32 34 34 56 10 / r steel 40 20 18 16 3 / l ink 7 46 20 26 26 22 44 / p sky M64 22 L94 8 L94 46 Z / -r paper 38 52 22 16 2
printer          | Paper Jam            | r paper 28 8 44 34 2 / r grey 10 36 80 38 7 / r paper 26 58 48 32 2 / -l red 6 38 68 62 82 ; -l red 6 62 68 38 82 / -c mint 78 48 4
"""

PASSIVES = """
max_health     | Better Benefits     | p red M44 88 C0 58 4 20 28 20 C38 20 42 26 44 33 C46 26 50 20 60 20 C84 20 88 58 44 88 Z / l mint 11 78 8 78 36 ; l mint 11 64 22 92 22
steal_health   | Lunch Thief         | p red M36 84 C4 60 6 32 24 32 C32 32 35 36 36 42 C37 36 40 32 48 32 C66 32 68 60 36 84 Z / p gold M94 12 L90 44 L80 36 L64 54 L54 44 L72 28 L62 20 Z
combo_reach    | Quick Learner       | s gold 28 68 24 13 9 / s gold 54 44 20 10 9 / s gold 78 22 16 8 9
combo_health   | Feel-Good Factor    | s gold 50 50 46 32 11 / p red M50 74 C24 56 26 34 39 34 C46 34 49 38 50 43 C51 38 54 34 61 34 C74 34 76 56 50 74 Z
forgiving      | Second Chance       | p blue M44 8 L78 18 C78 54 66 76 44 88 C22 76 10 54 10 18 Z / -l paper 8 32 36 56 60 ; -l paper 8 56 36 32 60 / a gold 8 74 74 15 -60 200 / p gold M76 48 L92 60 L74 70 Z
basic_training | Basic Training      | l steel 9 24 50 76 50 / r ink 12 28 14 44 4 ; r ink 74 28 14 44 4 / r gold 26 20 13 60 4 ; r gold 61 20 13 60 4
big_head       | Big Head            | f paper 50,60 50,64 50,80 38,70,30,78 62,70,70,78 44,88,40,95 56,88,60,95 / c pink 50 34 30 / -c ink 40 32 4 ; -c ink 60 32 4 ; -a ink 5 50 36 12 30 150
arm_power      | Strong Arm          | p pink M10 84 C6 60 16 30 26 16 L44 14 L46 30 L36 36 C40 44 40 48 40 52 C56 36 84 42 90 62 C92 78 80 88 62 90 Z / p gold M74 4 L94 26 L82 26 L82 40 L66 40 L66 26 L54 26 Z
leg_power      | Good Footing        | p blue M24 8 L52 8 L50 52 L28 54 Z / p brown M26 52 L50 50 L54 66 L84 74 C92 78 92 88 86 90 L26 90 Z / p gold M78 6 L96 28 L86 28 L86 44 L70 44 L70 28 L60 28 Z
head_power     | Hard-Headed         | c pink 50 62 27 / -c ink 40 66 4 ; -c ink 60 66 4 ; -l ink 4 43 78 57 78 / p gold M18 50 C18 4 82 4 82 50 Z / r gold 8 46 84 12 6 / r red 43 12 14 32 4
throw_power    | Good Pitch          | c red 82 16 12 / l sky 6 50 8 62 10 ; l sky 6 82 40 84 50 / f paper 34,28 36,42 32,64 20,50,16,62 *58,42,68,24 22,78,14,92 44,78,48,92
weapon_power   | Power Tools         | l brown 10 20 84 62 36 / p grey M52 22 L72 10 L90 30 L76 50 Z / l steel 10 80 84 38 36 / a grey 10 26 24 14 60 330
extra_ammo     | Full Supply Cupboard| r steel 14 34 18 50 5 ; p gold M14 34 C14 14 32 14 32 34 Z / r steel 40 34 18 50 5 ; p gold M40 34 C40 14 58 14 58 34 Z / l mint 11 78 38 78 70 ; l mint 11 64 54 92 54
lucky_bullet   | Lucky Shot          | c mint 34 34 15 ; c mint 58 34 15 ; c mint 34 58 15 ; c mint 58 58 15 / l mint 7 50 50 66 90 / p gold M70 52 C70 36 88 36 88 52 Z ; r gold 70 52 18 30 3
magnet         | Coin Magnet         | a red 17 50 42 26 0 180 ; l red 17 24 42 24 22 ; l red 17 76 42 76 22 / l paper 17 24 18 24 20 / l paper 17 76 18 76 20 / c gold 50 26 11
one_hit        | One Hit, One Exit   | s red 50 50 47 31 11 / p paper M50 22 C76 22 80 48 68 58 L66 74 L34 74 L32 58 C20 48 24 22 50 22 Z / -c ink 40 47 7 ; -c ink 60 47 7 ; -l ink 4 45 66 45 74 ; -l ink 4 55 66 55 74
strong_return  | Strong Comeback     | a gold 7 50 17 14 0 360 / f paper 50,38 50,52 50,70 30,48,22,36 70,48,78,36 42,82,38,94 58,82,62,94
drunken_master | Office Party        | r mint 34 44 34 46 8 / p mint M44 16 L58 16 L60 44 L42 44 Z / r gold 43 8 16 11 3 / -r paper 39 58 24 20 2 / c sky 82 30 7 ; c sky 88 50 5 ; c sky 20 34 6
pacifist       | Open-Door Policy    | r brown 22 10 56 80 4 / p sky M32 18 L68 30 L68 84 L32 90 Z / -c gold 60 56 5 / -p paper M36 62 L52 44 L50 56 L60 54 L46 74 Z
double_xp      | Fast Track          | s gold 36 62 32 15 5 -90 / s gold 68 34 27 13 5 -90
speed          | Quick on Your Feet  | p red M30 30 L52 30 L58 50 L86 60 C94 64 92 76 86 76 L26 76 Z / r paper 26 74 62 9 3 / l sky 8 4 40 18 40 ; l sky 8 2 56 16 56 ; l sky 8 4 72 16 72
high_jump      | Career Ladder       | l brown 9 30 10 30 92 ; l brown 9 66 10 66 92 / l gold 8 32 28 64 28 ; l gold 8 32 48 64 48 ; l gold 8 32 68 64 68 / p mint M86 18 L98 38 L90 38 L90 62 L80 62 L80 38 L74 38 Z
thick_skin     | Thick Skin          | p steel M50 8 L86 20 C86 58 74 80 50 92 C26 80 14 58 14 20 Z / -l grey 6 50 18 50 82 ; -l grey 6 22 46 78 46 / -c gold 34 34 4 ; -c gold 66 34 4 ; -c gold 36 60 4 ; -c gold 64 60 4
coin_bonus     | Pay Rise            | c gold 38 62 27 / -l paper 6 46 54 38 50 31 54 44 66 38 72 30 69 ; -l paper 5 38 46 38 77 / p mint M78 6 L97 30 L86 30 L86 60 L70 60 L70 30 L59 30 Z
long_arms      | Long Reach          | f paper 20,30 24,44 22,64 18,54,22,64 *58,42,84,42 16,78,12,92 32,78,34,92 / l paper 6 38 20 84 20 / p paper M84 10 L97 20 L84 30 Z ; p paper M40 10 L27 20 L40 30 Z
fire_proof     | Fire Drill          | p blue M50 6 L88 18 C88 58 74 82 50 94 C26 82 12 58 12 18 Z / p gold M50 24 C54 38 68 44 68 60 C68 72 60 78 50 78 C40 78 32 72 32 60 C32 50 40 46 42 38 C48 42 50 34 50 24 Z
overtime       | Overtime            | c paper 44 54 35 / -l ink 7 44 34 44 55 58 62 / l mint 10 80 6 80 34 ; l mint 10 66 20 94 20
soft_landing   | Soft Landing        | p red M10 46 C12 2 88 2 90 46 C78 38 68 38 64 46 C56 38 44 38 36 46 C32 38 22 38 10 46 Z / l paper 5 12 48 46 78 ; l paper 5 88 48 54 78 / c blue 50 80 11
extra_reroll   | Pick Again          | r paper 10 32 56 56 11 -8 / -c ink 26 50 6 ; -c ink 38 61 6 ; -c ink 50 71 6 / l mint 11 78 6 78 36 ; l mint 11 63 21 93 21
big_boss       | Executive Presence  | p blue M20 92 C20 58 80 58 80 92 Z / p paper M40 64 L60 64 L50 84 Z / p red M47 66 L53 66 L56 88 L50 94 L44 88 Z / c pink 50 36 22 / p gold M26 22 L30 4 L42 14 L50 2 L58 14 L70 4 L74 22 Z
swift_return   | Bounce Back         | a mint 11 50 52 30 160 400 / p mint M90 60 L74 90 L60 62 Z / p red M50 72 C30 58 31 42 41 42 C46 42 49 45 50 49 C51 45 54 42 59 42 C69 42 70 58 50 72 Z
"""


PEOPLE = """
me               | Me                 | p blue M14 95 C14 68 86 68 86 95 Z / p gold M45 74 L55 74 L53 80 L57 94 L43 94 L47 80 Z / c sky 50 42 25 / -c ink 44 40 4 ; -c ink 60 40 4 ; -l ink 5 38 30 47 33 ; -l ink 5 66 30 57 33
golden_cloak     | Golden Cloak       | p gold M8 95 L16 44 L40 66 L60 66 L84 44 L92 95 Z / p blue M34 95 L40 72 L60 72 L66 95 Z / c sky 50 40 24 / -c ink 44 38 4 ; -c ink 60 38 4 ; -l ink 5 44 52 58 50 / p red M36 70 L50 76 L64 70 L64 84 L50 78 L36 84 Z
spiky_haired     | Spiky-haired       | p violet M14 95 C14 68 86 68 86 95 Z / c pink 50 46 24 / p mint M24 46 L20 24 L32 28 L34 8 L46 20 L54 4 L62 20 L74 8 L74 28 L84 26 L76 46 C66 32 36 32 24 46 Z / -c ink 44 50 4 ; -c ink 60 50 4
blond_guy        | Blond Guy          | p mint M14 95 C14 68 86 68 86 95 Z / c pink 50 44 25 / p gold M22 42 C18 12 50 8 60 14 C80 14 82 30 78 42 C70 34 62 26 54 24 C44 34 32 36 22 42 Z / -c ink 43 44 4 ; -c ink 60 44 4 / p gold M34 56 C42 50 48 52 51 54 C54 52 62 50 70 56 C62 64 54 62 51 59 C48 62 42 64 34 56 Z
tough_guy        | Tough Guy          | p ink M8 95 C8 64 92 64 92 95 Z / c brown 50 44 26 / -c ink 43 42 4 ; -c ink 61 42 4 ; -l ink 6 34 32 47 36 ; -l ink 6 70 32 57 36 ; -l ink 5 42 58 60 58 / l paper 8 58 20 72 34 / -l red 3 61 29 68 23
dog_person       | Dog-person         | p red M14 95 C14 68 86 68 86 95 Z / e brown 26 40 10 22 18 ; e brown 74 40 10 22 -18 / c brown 50 40 24 / e paper 50 52 16 13 / e ink 50 46 7 5 / -c ink 41 34 4 ; -c ink 59 34 4 ; -l ink 4 50 50 50 56 / p pink M44 59 L56 59 L55 70 L45 70 Z
machine_mask     | Machine mask       | p steel M14 95 C14 70 86 70 86 95 Z / l steel 6 50 18 50 8 ; c red 50 8 5 / r grey 24 18 52 54 10 / r ink 30 30 40 16 7 / -c gold 41 38 6 ; -c gold 59 38 6 / -l steel 4 34 56 66 56 ; -l steel 4 34 63 66 63
basic_enemy      | Colleague          | p red M14 95 C14 68 86 68 86 95 Z / c pink 50 44 25 / -c ink 42 44 4 ; -c ink 58 44 4 ; -l ink 5 34 34 46 38 ; -l ink 5 66 34 54 38 ; -l ink 5 42 58 58 58
axe_enemy        | Cost Cutter        | l brown 8 82 92 82 30 / p grey M78 14 L96 12 L96 48 L78 44 Z / p red M10 95 C10 68 76 68 76 95 Z / c pink 44 46 24 / -c ink 38 46 4 ; -c ink 54 46 4 ; -l ink 5 30 36 41 40 ; -l ink 5 62 36 51 40 ; -l ink 5 38 60 52 60
big_guy_enemy    | Gym Member         | p red M4 95 C4 56 96 56 96 95 Z / c pink 50 36 21 / -c ink 44 36 4 ; -c ink 58 36 4 ; -l ink 5 36 27 47 30 ; -l ink 5 65 27 54 30 / l gold 6 32 20 68 20
ego_enemy        | Influencer         | p violet M14 95 C14 68 86 68 86 95 Z / c pink 50 44 25 / p gold M26 36 C24 8 78 4 76 36 C64 24 40 24 26 36 Z / r ink 28 38 20 12 4 ; r ink 52 38 20 12 4 ; l ink 4 46 42 54 42 / -l ink 5 44 60 60 56
fat_enemy        | Buffet Regular     | p red M2 95 C2 54 98 54 98 95 Z / e pink 50 46 32 25 / -c ink 42 42 4 ; -c ink 58 42 4 ; -l ink 5 34 32 46 36 ; -l ink 5 66 32 54 36 ; -l ink 5 42 56 50 59 58 56
machine_gun_enemy| Rapid Responder    | p red M14 95 C14 68 86 68 86 95 Z / c pink 50 44 24 / a gold 7 50 40 27 180 360 / r steel 18 36 14 20 5 ; r steel 68 36 14 20 5 / -c ink 43 44 4 ; -c ink 57 44 4 ; -l ink 5 42 57 58 57
ninja_enemy      | Silent Partner     | p ink M14 95 C14 68 86 68 86 95 Z / c ink 50 44 26 / r pink 28 36 44 14 6 / -c ink 42 43 4 ; -c ink 58 43 4 / p red M74 30 L96 20 L92 34 L98 44 L76 38 Z
ranged_enemy     | Call Centre        | p red M14 95 C14 68 86 68 86 95 Z / c pink 50 44 25 / a ink 6 50 42 27 170 370 / r steel 17 38 12 18 5 / l ink 5 24 56 32 66 44 64 / -c ink 44 44 4 ; -c ink 60 44 4 ; -l ink 5 36 34 47 37 ; -l ink 5 68 34 57 37
fat_boss         | Head of Catering   | p ink M2 95 C2 54 98 54 98 95 Z / e pink 50 50 30 24 / c paper 36 22 12 ; c paper 50 17 14 ; c paper 64 22 12 ; r paper 32 22 36 14 2 / -c ink 42 48 4 ; -c ink 58 48 4 ; -l ink 5 42 61 58 61
huge_boss        | Chairman           | p ink M3 95 C3 50 97 50 97 95 Z / p paper M38 66 L62 66 L50 92 Z / p red M46 70 L54 70 L56 90 L50 95 L44 90 Z / c pink 50 38 24 / -c ink 42 38 4 ; -c ink 58 38 4 ; -l ink 6 32 28 46 33 ; -l ink 6 68 28 54 33 ; -l ink 5 42 51 58 51
huge_security_guard_boss | Head of Security | p blue M3 95 C3 50 97 50 97 95 Z / c pink 50 42 23 / p ink M24 32 C24 4 76 4 76 32 Z ; r ink 18 28 64 9 4 / s gold 50 18 8 4 5 -90 / s gold 28 76 9 5 5 -90 / r ink 30 39 40 10 4
janitor_boss     | Janitor            | l brown 7 84 94 84 40 / p gold M74 40 L94 40 L97 12 L71 12 Z / p mint M10 95 C10 68 76 68 76 95 Z / c pink 44 46 24 / p mint M20 38 C20 12 68 12 68 38 Z ; r mint 40 32 38 8 4 / -c ink 42 48 4 ; -c ink 58 48 4 ; -l ink 5 40 60 54 60
manager_boss     | Manager            | p ink M12 95 C12 66 88 66 88 95 Z / p paper M40 72 L60 72 L50 92 Z / p red M46 74 L54 74 L54 92 L46 92 Z / c pink 50 42 25 / p steel M25 40 C22 20 34 16 36 30 Z ; p steel M75 40 C78 20 66 16 64 30 Z / -c paper 40 42 10 ; -c paper 61 42 10 ; -a ink 4 40 42 10 0 360 ; -a ink 4 61 42 10 0 360 ; -c ink 42 43 4 ; -c ink 59 43 4 ; -l ink 5 32 28 45 31 ; -l ink 5 68 28 55 31 ; -l ink 5 44 59 58 59
ninja_boss       | Head of Stealth    | p red M12 95 C12 66 88 66 88 95 Z / c red 50 44 27 / r pink 28 35 44 14 6 / -c ink 42 42 4 ; -c ink 58 42 4 ; -l ink 5 32 32 46 37 ; -l ink 5 68 32 54 37 / s steel 50 18 12 4 4 0
security_guard_boss | Security Guard  | p blue M14 95 C14 68 86 68 86 95 Z / c pink 50 46 24 / p ink M25 36 C25 10 75 10 75 36 Z ; r ink 20 32 60 8 4 / s gold 50 22 8 4 5 -90 / -c ink 43 48 4 ; -c ink 58 48 4 ; -l ink 5 42 60 58 60
small_swole_boss | Personal Trainer   | p pink M4 95 C4 46 30 50 38 56 L62 56 C70 50 96 46 96 95 Z / p gold M34 95 L36 60 L44 72 L56 72 L64 60 L66 95 Z / c pink 50 40 16 / l red 6 36 32 64 32 / -c ink 45 41 3 ; -c ink 56 41 3
wait             | Wait               | r brown 20 6 60 12 4 ; r brown 20 82 60 12 4 / p sky M28 18 L72 18 L72 28 C72 40 56 44 56 50 C56 56 72 60 72 72 L72 82 L28 82 L28 72 C28 60 44 56 44 50 C44 44 28 40 28 28 Z / -p gold M34 30 L66 30 L50 46 Z ; -p gold M32 80 L50 62 L68 80 Z
"""


def num(value):
    return f"{value:.2f}".rstrip("0").rstrip(".")


def shape(word):
    """One shape as (element, attributes, colour, line thickness or 0)."""
    kind, colour, *rest = word.split()
    v = [] if kind == "p" else [float(x) for x in rest]
    if kind == "p":
        return "path", f'd="{" ".join(rest)}"', colour, 0
    if kind == "c":
        return "circle", f'cx="{num(v[0])}" cy="{num(v[1])}" r="{num(v[2])}"', colour, 0
    if kind == "e":
        turn = f' transform="rotate({num(v[4])} {num(v[0])} {num(v[1])})"' if len(v) > 4 else ""
        return "ellipse", f'cx="{num(v[0])}" cy="{num(v[1])}" rx="{num(v[2])}" ry="{num(v[3])}"{turn}', colour, 0
    if kind == "r":
        x, y, w, h, round_, *turn = v
        turn = f' transform="rotate({num(turn[0])} {num(x + w / 2)} {num(y + h / 2)})"' if turn else ""
        return "rect", f'x="{num(x)}" y="{num(y)}" width="{num(w)}" height="{num(h)}" rx="{num(round_)}"{turn}', colour, 0
    if kind == "l":
        points = " ".join(f"{num(v[i])},{num(v[i + 1])}" for i in range(1, len(v), 2))
        return "polyline", f'points="{points}"', colour, v[0]
    if kind == "a":
        thick, x, y, radius, start, end = v
        steps = max(2, int(abs(end - start) / 8))
        angles = [math.radians(start + (end - start) * i / steps) for i in range(steps + 1)]
        points = " ".join(f"{num(x + radius * math.cos(t))},{num(y + radius * math.sin(t))}" for t in angles)
        return "polyline", f'points="{points}"', colour, thick
    if kind == "s":
        x, y, outer, inner, count, *turn = v
        first = math.radians(turn[0] if turn else 8)
        points = []
        for i in range(int(count) * 2):
            radius, angle = (inner if i % 2 else outer), first + math.pi * i / count
            points.append(f"{num(x + radius * math.cos(angle))},{num(y + radius * math.sin(angle))}")
        return "polygon", f'points="{" ".join(points)}"', colour, 0
    raise ValueError(f"unknown shape: {word}")


def figure(word):
    """A figure as layers: the body in one outline, then each limb that hits."""
    _, colour, *parts = word.split()
    head, neck, hip, *limbs = parts
    body, hitting = [f"c {colour} {head.replace(',', ' ')} 10.5",
                     f"l {colour} 12 {neck.replace(',', ' ')} {hip.replace(',', ' ')}"], []
    for i, limb in enumerate(limbs):
        start = (neck if i < 2 else hip).replace(",", " ")
        line = f"{start} {limb.lstrip('*').replace(',', ' ')}"
        if limb.startswith("*"):
            tip = " ".join(line.split()[-2:])
            hitting.append([f"l gold 10 {line}", f"c gold {tip} 8"])
        else:
            body.append(f"l {colour} 9 {line}")
    return [body] + hitting


_clips = 0


def fill(element, attributes, colour, thick):
    """The shape itself: shaded side below right, light side laid over it, moved up left."""
    global _clips
    light, dark = COLOURS[colour]
    if thick:
        line = 'fill="none" stroke-linecap="round" stroke-linejoin="round"'
        inner = max(thick - 3, thick * 0.6)
        return (f'<{element} {attributes} {line} stroke="{dark}" stroke-width="{num(thick)}"/>'
                f'<g transform="translate(-1 -1.3)"><{element} {attributes} {line} stroke="{light}" stroke-width="{num(inner)}"/></g>')
    _clips += 1
    return (f'<clipPath id="k{_clips}"><{element} {attributes}/></clipPath><{element} {attributes} fill="{dark}"/>'
            f'<g clip-path="url(#k{_clips})"><g transform="translate(-3 -4.5)"><{element} {attributes} fill="{light}"/></g></g>')


def outline(element, attributes, thick):
    body = "none" if thick else INK
    return (f'<{element} {attributes} fill="{body}" stroke="{INK}" stroke-width="{num(thick + 2 * OUTLINE)}" '
            f'stroke-linecap="round" stroke-linejoin="round"/>')


def draw(text):
    """The inside of an icon's SVG, on a field of 100 x 100."""
    layers = []
    for layer in text.split(" / "):
        words = [w.strip() for w in layer.split(" ; ")]
        layers += figure(words[0]) if words[0].startswith("f ") else [words]
    out = []
    for words in layers:
        shapes = [shape(w.lstrip("-")) for w in words]
        out += [outline(e, a, t) for w, (e, a, c, t) in zip(words, shapes) if not w.startswith("-")]
        for w, (e, a, c, t) in zip(words, shapes):
            flat = COLOURS[c][0 if c != "ink" else 1]
            if not w.startswith("-"):
                out.append(fill(e, a, c, t))
            elif t:
                out.append(f'<{e} {a} fill="none" stroke="{flat}" stroke-width="{num(t)}" stroke-linecap="round" stroke-linejoin="round"/>')
            else:
                out.append(f'<{e} {a} fill="{flat}"/>')
    return "".join(out)


def icons():
    """All icons: (number, family, key, title, description)."""
    number, result = 0, []
    for family, table in (("interface", INTERFACE), ("moves", MOVES), ("passives", PASSIVES), ("people", PEOPLE)):
        for line in table.strip().splitlines():
            key, *title, text = (part.strip() for part in line.split("|"))
            result.append((number, family, key, title[0] if title else key.replace("_", " ").capitalize(), text))
            number += 1
        number = (number // 100 + 1) * 100  # room to grow: moves start at 100, passives at 200, people at 300
    return result


# Panels. Each is drawn at its smallest size; `slice` = left, top, right, bottom borders that never stretch.

BUTTONS = {  # face, light edge, lip
    "go": ("#FFD11A", "#FFE677", "#E08A00"), "plain": ("#FFF8E7", "#FFFFFF", "#CDBFA3"),
    "video": ("#8A4DFF", "#B48CFF", "#5A22C9"), "cool": ("#2F8BFF", "#7DBAFF", "#1659B8"),
    "danger": ("#F2502E", "#FF8E70", "#AE2A0F"), "gain": ("#2BD6AE", "#8BF3DA", "#0E8F73"),
    "deep": ("#2450B8", "#5C86E8", "#152F78"),
}
FAINT = ("#B9C0D6", "#8A93B3")  # a disabled button: flat, without lip or ink


def box(x, y, w, h, r, colour, extra=""):
    return f'<rect x="{x}" y="{y}" width="{w}" height="{h}" rx="{r}" fill="{colour}" {extra}/>'


def button(colours, state="normal", w=128, h=128):
    """Room for the selection ring is part of every state, so that nothing jumps when it changes."""
    if state == "disabled":
        return box(15, 15, w - 30, h - 30, 21, FAINT[0], f'stroke="{FAINT[1]}" stroke-width="6"')
    face, light, lip = colours
    down, lip_height = (8, 4) if state == "pressed" else (0, 10)
    ring = box(2, 2, w - 4, h - 4, 34, INK) + box(6, 6, w - 12, h - 12, 30, "#FFFFFF") if state == "selected" else ""
    face_height = h - 36 - down - lip_height
    return (ring + box(12, 12 + down, w - 24, h - 24 - down, 24, INK)
            + box(18, 18 + down, w - 36, h - 36 - down, 18, lip)
            + box(18, 18 + down, w - 36, face_height, 18, lip if down else light)
            + box(18, 22 + down, w - 36, face_height - 4, 17, face))


def round_button(colours, size, state):
    """As above, for a thumb that must not look."""
    face, light, lip = colours
    down, lip_height = (8, 4) if state == "pressed" else (0, 10)
    middle, radius = size / 2, size / 2 - 11
    disc = lambda y, r, colour: f'<circle cx="{num(middle)}" cy="{num(y)}" r="{num(r)}" fill="{colour}"/>'
    top = middle - 5 + down
    return (disc(middle + 5, radius + 6, INK) + disc(top, radius + 6, INK) + disc(top + lip_height, radius, lip)
            + disc(top, radius, light) + disc(top + 2, radius - 2, face))


def panels():
    """name -> (width, height, slice, what it is for, svg)"""
    result = {}
    for name, colours in BUTTONS.items():
        for state in ("normal", "pressed", "selected", "disabled"):
            result[f"button_{name}_{state}"] = (128, 128, [44, 44, 44, 48], f"button {name}, {state}", button(colours, state))
    ink = f'stroke="{INK}" stroke-width="6"'
    result["paper"] = (128, 128, [40, 40, 40, 46], "sheet: cards, lists, letters",
                       box(8, 14, 112, 108, 22, INK, 'fill-opacity="0.35"') + box(9, 7, 110, 106, 20, "#FFF8E7", ink))
    result["sheet_dark"] = (128, 128, [40, 40, 40, 40], "dark sheet: overlays, pills, bars behind text",
                            box(6, 6, 116, 116, 24, INK, 'fill-opacity="0.88"'))
    result["window_dark"] = (128, 128, [40, 40, 40, 48], "solid dark window, for white text",
                             box(5, 11, 118, 112, 26, INK) + box(5, 5, 118, 112, 26, "#343A70", ink) + box(14, 11, 100, 7, 3, "#FFFFFF", 'fill-opacity="0.25"'))
    thick = f'stroke="{INK}" stroke-width="8" stroke-linejoin="round"'
    result["folder"] = (128, 128, [46, 46, 46, 60], "window: a folder; its tab is a picture of its own, as long as the title",
                        box(4, 18, 120, 110, 32, INK) + f'<path d="M8 8 H92 Q120 8 120 36 V86 Q120 114 92 114 H36 Q8 114 8 86 Z" fill="#F2B950" {thick}/>' + box(24, 24, 80, 74, 14, "#FFF8E7"))
    # Open below: it lies over the upper edge of what it belongs to.
    for name, colour in (("folder_tab", "#F2B950"), ("paper_tab", "#FFF8E7")):
        edge = "M4 84 V32 Q4 4 32 4 H84 Q100 4 108 20 L140 84"
        result[name] = (144, 84, [40, 40, 72, 8], "tab of a folder, or of a page",
                        f'<path d="{edge} Z" fill="{colour}"/><path d="{edge}" fill="none" {thick}/>')
    result["note"] = (128, 128, [24, 24, 48, 48], "sticky note: hints, prompts",
                      f'<path d="M7 7 H121 V82 L82 121 H7 Z" fill="#FFE36B" {ink} stroke-linejoin="round"/>'
                      f'<path d="M121 82 H82 V121 Z" fill="#D9A514" {ink} stroke-linejoin="round"/>')
    result["card"] = (128, 160, [40, 60, 40, 46], "promotion, move and hero card",
                      box(8, 16, 112, 140, 24, INK) + box(9, 7, 110, 138, 22, "#FFF8E7", ink)
                      + f'<path d="M12 52 V29 Q12 10 31 10 H97 Q116 10 116 29 V52 Z" fill="#2F8BFF"/>')
    result["card_frame"] = (128, 160, [40, 40, 40, 40], "frame of the selected card; lay it over the card",
                            f'<rect x="7" y="7" width="114" height="146" rx="26" fill="none" stroke="{INK}" stroke-width="14"/>'
                            '<rect x="7" y="7" width="114" height="146" rx="26" fill="none" stroke="#FFFFFF" stroke-width="7"/>')
    result["tile"] = (96, 96, [30, 30, 30, 30], "move-bar card; white, tint it",
                      box(4, 4, 88, 88, 20, "#FFFFFF", f'stroke="{INK}" stroke-width="6"'))
    result["bar_back"] = (96, 56, [26, 26, 26, 26], "trough of every bar", box(3, 3, 90, 50, 16, "#2A2E5E", ink))
    result["bar_fill"] = (64, 48, [14, 18, 14, 18], "filling of every bar; tint it; lies 7 inside the trough",
                          box(0, 0, 64, 48, 10, "#D2D2D2") + box(0, 0, 64, 32, 10, "#F4F4F4") + box(7, 6, 50, 7, 3, "#FFFFFF"))
    result["panel_white"] = (96, 96, [30, 30, 30, 30], "plain panel to tint (weekly board, profile)", box(0, 0, 96, 96, 22, "#FFFFFF"))
    result["rim_white"] = (96, 96, [30, 30, 30, 30], "rim to tint (weekly board, profile)",
                           '<rect x="4" y="4" width="88" height="88" rx="22" fill="none" stroke="#FFFFFF" stroke-width="8"/>')
    result["bubble"] = (960, 251, [226, 60, 60, 60], "hint bubble; the left 22 % are the speaker's",
                        f'<path d="M211 34 Q211 9 236 9 H926 Q951 9 951 34 V208 Q951 233 926 233 H236 Q211 233 211 208 V150 L176 128 L211 106 Z" fill="#FFF8E7" {ink} stroke-linejoin="round"/>')
    result["badge"] = (56, 56, [0, 0, 0, 0], "notice dot: something waits here",
                       f'<circle cx="28" cy="28" r="24" fill="#F2502E" {ink}/><path d="M24 13 H32 L30.500 32 H25.500 Z" fill="#FFFFFF"/><circle cx="28" cy="39" r="4.500" fill="#FFFFFF"/>')
    for state, x, colour in (("on", 92, "#1FC8A0"), ("off", 36, "#7E86A6")):
        mark = '<path d="M26 36 l8 9 16 -18" fill="none" stroke="#FFFFFF" stroke-width="8" stroke-linecap="round" stroke-linejoin="round"/>' if state == "on" else \
               '<path d="M84 26 l18 20 M102 26 l-18 20" stroke="#FFFFFF" stroke-width="8" stroke-linecap="round"/>'
        result[f"switch_{state}"] = (128, 72, [0, 0, 0, 0], f"switch, {state}",
                                     box(4, 4, 120, 64, 32, colour, ink) + mark + f'<circle cx="{x}" cy="36" r="25" fill="#FFF8E7" {ink}/>')
    result["stick_base"] = (300, 300, [0, 0, 0, 0], "touch stick, base",
                            f'<circle cx="150" cy="150" r="143" fill="{INK}" fill-opacity="0.42" stroke="#FFFFFF" stroke-opacity="0.85" stroke-width="8"/>'
                            + "".join(f'<path d="M132 44 L150 24 L168 44" fill="none" stroke="#FFFFFF" stroke-opacity="0.85" stroke-width="10" stroke-linecap="round" stroke-linejoin="round" transform="rotate({a} 150 150)"/>' for a in (0, 90, 180, 270)))
    result["stick_press"] = (300, 300, [0, 0, 0, 0], "touch stick, lit quarter for up; turn it for the others",
                             '<path d="M150 150 L52 52 A139 139 0 0 1 248 52 Z" fill="#FFD11A" fill-opacity="0.55"/>')
    for name, colours, size in (("danger", BUTTONS["danger"], 270), ("gain", BUTTONS["gain"], 140)):
        for state in ("normal", "pressed"):
            result[f"round_{name}_{state}"] = (size, size, [0, 0, 0, 0], f"round button {name}, {state}", round_button(colours, size, state))
    result["disc_white"] = (256, 256, [0, 0, 0, 0], "plain disc to tint", '<circle cx="128" cy="128" r="127" fill="#FFFFFF"/>')
    result["ring_white"] = (256, 256, [0, 0, 0, 0], "ring to tint; fills clockwise while time runs out",
                            '<circle cx="128" cy="128" r="114" fill="none" stroke="#FFFFFF" stroke-width="26"/>')
    result["rays"] = (512, 512, [0, 0, 0, 0], "faint rays behind windows and in cards; tint it",
                      "".join(f'<path d="M256 256 L{num(256 + 400 * math.cos(a))} {num(256 + 400 * math.sin(a))} '
                              f'L{num(256 + 400 * math.cos(a + math.pi / 20))} {num(256 + 400 * math.sin(a + math.pi / 20))} Z" fill="#FFFFFF"/>'
                              for a in (math.pi * i / 10 for i in range(20))))
    result["stick_knob"] = (132, 132, [0, 0, 0, 0], "touch stick, knob",
                            f'<circle cx="66" cy="70" r="58" fill="{INK}"/><circle cx="66" cy="62" r="56" fill="#FFF8E7" {ink}/><circle cx="66" cy="62" r="30" fill="#E4D9C4"/>')
    return result
