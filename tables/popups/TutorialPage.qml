import QtQuick
import shell

// One page of a TutorialPopup: pictures above, a sentence or two below.
Item {
    id: page

    property string text
    property string rule: text  // among the rules, where the pictures are missing
    default property alias content: scene.data

    width: ListView.view?.width ?? 1240
    height: ListView.view?.height ?? 740

    Item {
        id: scene
        width: parent.width
        height: parent.height - 200
    }
    Words {
        text: page.text
        y: parent.height - 190
        height: 180
        fontSizeMode: Text.Fit
    }
}
