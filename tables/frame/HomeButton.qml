import shell

// The way out of a game.
IconButton {
    objectName: "BTN_Home"
    icon: "house"
    x: Fit.left + 28
    y: 24
}
