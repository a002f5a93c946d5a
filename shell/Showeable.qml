import QtQuick
import shell

// Holds the panel of a screen that opens over others: darkens what lies below, and moves the panel in and out as its
// controller says.
Curtain {
    id: view

    required property ModuleController controller

    open: controller.isShown

    Hold {
        z: 1
        visible: !view.controller.isTouchable
    }
}
