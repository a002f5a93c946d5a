import QtQuick
import shell

// Tells one thing after the other: each fades in and out again, and the others wait.
Pill {
    id: banner

    property var waiting: []

    function showMessage(text: string, isNext: bool) {
        if (fading.running) {
            isNext ? waiting.unshift(text) : waiting.push(text);
            return;
        }
        banner.text = text;
        fading.start();
    }

    opacity: 0
    visible: opacity > 0
    SequentialAnimation {
        id: fading
        onFinished: {
            if (banner.waiting.length > 0)
                banner.showMessage(banner.waiting.shift(), false);
        }
        NumberAnimation {
            target: banner
            property: "opacity"
            to: 1
            duration: 2000
            easing.type: Easing.InOutSine
        }
        NumberAnimation {
            target: banner
            property: "opacity"
            to: 0
            duration: 2000
            easing.type: Easing.InOutSine
        }
    }
}
