import QtQuick
import slots

// What lies around a machine's reels, at one depth.
Repeater {
    id: images

    required property Item around  // the SlotMachine
    required property int depth    // 0 for the world, 1 below the reels, 2 above them

    model: (around.look.images ?? []).filter(image => (image.background ? 0 : image.onTop ? 2 : 1) === depth)
    delegate: Loader {
        id: place

        required property var modelData
        readonly property bool fits: modelData.background && modelData.sizeToFit

        x: fits ? -images.around.side : modelData.x
        y: fits ? -images.around.below : modelData.y
        width: fits ? images.around.width + 2 * images.around.side : undefined
        height: fits ? images.around.height + 2 * images.around.below : undefined
        sourceComponent: modelData.type === "MachineWorld" ? world : modelData.type === "MachineHost" ? host : picture

        Component {
            id: world
            MachineWorld {
                machine: images.around.controller
                pictures: place.modelData.pictures
            }
        }
        Component {
            id: host
            MachineHost {
                machine: images.around.controller
                pictures: place.modelData.pictures
                transform: Translate { x: images.around.leftHanded ? 1666 : 0 }
            }
        }
        Component {
            id: picture
            MachinePicture {
                machine: images.around.controller
                name: place.modelData.file
                sourceSize: Qt.size(0, 0)
                scale: place.modelData.scale
                transformOrigin: Item.TopLeft
                fillMode: [Image.Stretch, Image.Stretch, Image.Tile, Image.PreserveAspectCrop][place.modelData.imageType]
            }
        }
    }
}
