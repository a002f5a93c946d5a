import shell

IconButton {
    objectName: "BTN_Close"
    icon: "x"
    lineIcon: true
}
