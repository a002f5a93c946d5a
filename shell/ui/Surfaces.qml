pragma Singleton
import QtQuick
import shell

// The materials of the app, lit from above.
QtObject {
    // Buttons
    readonly property Surface primary: Surface {
        light: "#FFDC78"
        dark: "#FFAE1A"
        rim: "#FFEDB8"
        edge: Theme.goldEdge
        text: Theme.ink
    }
    readonly property Surface secondary: Surface {
        light: "#4C96F6"
        dark: "#2A6CD8"
        rim: "#9CC8FF"
        edge: Theme.skyEdge
        text: Theme.cream
    }
    readonly property Surface quiet: Surface {
        light: "#5F84DA"
        dark: "#3D62BC"
        rim: "#8DABEE"
        edge: "#1E3A80"
        text: Theme.cream
    }
    readonly property Surface quietOnPaper: Surface {
        light: "#FFFFFF"
        dark: "#FFF3DC"
        rim: "#EAD5AE"
        edge: "#D9BD8C"
        text: Theme.ink
    }
    readonly property Surface off: Surface {
        light: "#41598F"
        dark: "#354C82"
        rim: "#566EA6"
        edge: "#1C2F60"
        text: "#93A6D6"
    }
    readonly property Surface offOnPaper: Surface {
        light: "#EFE7D8"
        dark: "#E8DFCD"
        rim: "#DDD0B8"
        edge: "#CFC0A3"
        text: "#9A9CAB"
    }
    readonly property Surface tool: Surface {
        light: "#4270D0"
        dark: "#2A4E9E"
        rim: "#6F95EA"
        edge: "#0C1C44"
        text: Theme.cream
    }
    readonly property Surface toolOnPaper: Surface {
        light: "#FFFFFF"
        dark: "#FFF1D6"
        rim: "#F0DDB8"
        edge: "#D9BD8C"
        text: Theme.ink
    }
    readonly property Surface buy: Surface {
        light: "#45CF8D"
        dark: "#16935F"
        rim: "#8FE8BB"
        edge: "#0B5C3E"
        text: Theme.cream
    }

    // Panels and plaques
    readonly property Surface paper: Surface {
        light: "#FFFDF8"
        dark: Theme.paper
        edge: "#D9BD8C"
        text: Theme.ink
    }
    readonly property Surface night: Surface {
        light: "#2A4E9E"
        dark: Theme.deep
        rim: Theme.line
        edge: Theme.hollow
    }
    readonly property Surface heading: Surface {
        light: "#4C80E8"
        dark: "#1F4299"
        rim: "#7BA4F5"
    }
    readonly property Surface plaque: Surface {
        light: "#274A9A"
        dark: "#16306C"
        rim: Theme.line
        edge: Theme.hollow
    }
    readonly property Surface plaqueInTurn: Surface {
        light: "#274A9A"
        dark: "#16306C"
        rim: Theme.turn
        edge: Theme.hollow
    }
    readonly property Surface bar: Surface {
        light: Theme.raised
        dark: Theme.deep
    }

    // Frames around faces
    readonly property Surface goldFrame: Surface {
        light: "#FFEBA8"
        dark: "#DC8D1C"
    }
    readonly property Surface blueFrame: Surface {
        light: "#8FB1F5"
        dark: "#35579F"
    }

    // Tables
    readonly property Surface greenFelt: Surface {
        light: "#239A72"
        dark: "#12654F"
        edge: "#0A4234"
    }
    readonly property Surface blueFelt: Surface {
        light: "#2E78C8"
        dark: "#1A4A8C"
        edge: "#12305C"
    }
    readonly property Surface wineFelt: Surface {
        light: "#AE3A5C"
        dark: "#6E1F3D"
        edge: "#481226"
    }
    readonly property Surface wood: Surface {
        light: "#E09A5E"
        dark: "#9A4E2C"
        rim: "#F2B981"
        edge: "#552614"
    }

    // One hue for each game
    readonly property Surface coral: Surface {
        light: "#FF7A6E"
        dark: "#D93A5B"
        rim: "#FFA9A1"
        edge: "#8E1F40"
    }
    readonly property Surface amber: Surface {
        light: "#FFB547"
        dark: "#EC7A22"
        rim: "#FFCA7A"
        edge: "#A34A0C"
    }
    readonly property Surface green: Surface {
        light: "#45CF8D"
        dark: "#16935F"
        rim: "#53F8A9"
        edge: "#0B5C3E"
    }
    readonly property Surface teal: Surface {
        light: "#3CCBD0"
        dark: "#1489A0"
        rim: "#48F4FA"
        edge: "#0B566A"
    }
    readonly property Surface blue: Surface {
        light: "#5AA5FF"
        dark: "#2A63D6"
        rim: "#8DC1FF"
        edge: "#173D8E"
    }
    readonly property Surface violet: Surface {
        light: "#A983FF"
        dark: "#6B3FD0"
        rim: "#CCB6FF"
        edge: "#41228A"
    }

    // The hue of this name, as games give it: coral, amber, green, teal, blue or violet.
    function hue(name: string): Surface {
        return ({ coral, amber, green, teal, blue, violet })[name] ?? blue;
    }
}
