import portal

// A tile over both rows, with room for more.
ShortcutTile {
    height: 620
    floats: true
    effect: modelData.effect
}
