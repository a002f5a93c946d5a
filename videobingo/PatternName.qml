import QtQuick
import shell

// What a pattern is called: by its lines, or by its name at the portal.
Label {
    property var shape: null

    text: {
        if (!shape)
            return "";
        if (shape.isBingo)
            return Texts.get("VIDEOBINGO_BINGO");
        if (shape.lines)
            return Texts.get("VIDEOBINGO_LINES", shape.lines);
        if (shape.isBonus)
            return Texts.get("VIDEOBINGO_BONUS");
        switch (shape.name) {
        case "Corners":
            return Texts.get("VIDEOBINGO_CORNERS");
        case "Frame":
            return Texts.get("VIDEOBINGO_FRAME");
        case "Roof":
            return Texts.get("VIDEOBINGO_ROOF");
        default:
            return shape.name;
        }
    }
}
