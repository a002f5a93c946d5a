pragma Singleton
import QtQuick
import shell

// The app's texts in the player's language. These are properties that hold functions: a binding that calls one is
// evaluated again when the language changes.
QtObject {
    id: texts

    readonly property string language: Translator.language

    // Texts.get("WIN_CHIPS", popup.chips): the text of a key; {0}, {1} … stand for the values.
    readonly property var get: {
        texts.language;
        return (key, ...values) => Translator.find(key, values);
    }
    // Texts.getOr("ROOM_" + room.id, room.name): for names of what may be newer than the app.
    readonly property var getOr: {
        texts.language;
        return (key, otherwise) => Translator.findOr(key, otherwise);
    }
    // Texts.pick({ it: "logo-it", pt: "logo-pt" }, "logo"): what else depends on the language.
    readonly property var pick: {
        texts.language;
        return (alternatives, otherwise) => Translator.pick(alternatives, otherwise);
    }
    // Texts.amount(popup.chips): 1.250.400; a second argument asks for decimals.
    readonly property var amount: {
        texts.language;
        return (number, decimals = 0) => Translator.amount(number, decimals);
    }
    // Texts.shortAmount(tile.jackpot): 1,25M.
    readonly property var shortAmount: {
        texts.language;
        return number => Translator.shortAmount(number);
    }
}
