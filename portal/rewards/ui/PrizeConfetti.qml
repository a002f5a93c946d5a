import shell

// Paper that springs up from a prize and rains down, each time `thrown` turns true.
Confetti {
    property bool thrown: false

    width: 1
    height: 1
    size: 34
    speed: 1150
    direction: 0
    spread: 62
    gravity: 950
    life: 3
    onThrownChanged: if (thrown) burst(90)
}
