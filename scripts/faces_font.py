"""
Draws the chat's emoji into a font of colours, which shows them in the line in which a message is typed.
To be run after a picture has changed: pip install fonttools brotli; python3 scripts/faces_font.py
"""

import re
from pathlib import Path

from fontTools.fontBuilder import FontBuilder
from fontTools.pens.cu2quPen import Cu2QuPen
from fontTools.pens.ttGlyphPen import TTGlyphPen
from fontTools.svgLib.path import SVGPath

FACES = Path(__file__).parent.parent / "src/assets/chat/faces"
FIRST = 0xE100  # ee_1.svg; emoji.tsx counts from there, too

# A hundred units are a pixel where the text has 13 of them: 20 for the picture, 2 on either side.
EM, SIZE, MARGIN, BOTTOM = 1300, 2000, 200, -510

glyphs = {".notdef": TTGlyphPen(None).glyph()}
layers, colours = {}, []
names = [f"ee_{number + 1}" for number in range(len(list(FACES.glob("ee_*.svg"))))]
for name in names:
    glyphs[name] = TTGlyphPen(None).glyph()
    layers[name] = []
    picture = (FACES / f"{name}.svg").read_text()
    for shape, colour in re.findall(r'(<(?:path|ellipse)[^>]*?fill="#(\w+)"[^>]*>)', picture):
        outline = TTGlyphPen(None)
        place = (SIZE / 32, 0, 0, -SIZE / 32, MARGIN, BOTTOM + SIZE)
        SVGPath.fromstring(f"<svg>{shape}</svg>", place).draw(Cu2QuPen(outline, 2, reverse_direction=True))
        colour = colour if len(colour) == 6 else "".join(2 * digit for digit in colour)
        if colour not in colours:
            colours.append(colour)
        layer = f"{name}_{len(layers[name])}"
        glyphs[layer] = outline.glyph()
        layers[name].append((layer, colours.index(colour)))

font = FontBuilder(EM)
font.setupGlyphOrder(list(glyphs))
font.setupCharacterMap({FIRST + at: name for at, name in enumerate(names)})
font.setupGlyf(glyphs)
font.setupHorizontalMetrics({name: (SIZE + 2 * MARGIN, getattr(glyph, "xMin", 0)) for name, glyph in glyphs.items()})
font.setupHorizontalHeader(ascent=1000, descent=-300)
font.setupNameTable({"familyName": "Faces", "styleName": "Regular"})
font.setupOS2(sTypoAscender=1000, sTypoDescender=-300, usWinAscent=1000, usWinDescent=300)
font.setupPost()
font.setupCOLR(layers)
font.setupCPAL([[(*(byte / 255 for byte in bytes.fromhex(colour)), 1) for colour in colours]])
font.font.flavor = "woff2"
font.save(FACES / "faces.woff2")
