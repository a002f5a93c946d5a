import shell

// The base of all buttons: the screen's code hears each press under the button's objectName.
Touchable {
    onClicked: press()
}
