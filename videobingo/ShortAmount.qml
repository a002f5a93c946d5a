import QtQuick
import shell

// Chips where there is little room: whole below 10,000, then in thousands and in millions.
Label {
    property real chips: 0
    property string more  // behind them

    text: (chips < 1e4 ? Texts.amount(chips) : chips < 1e7 ? Texts.amount(Math.floor(chips / 1e3)) + "K"
        : Texts.amount(Math.floor(chips / 1e6)) + "M") + more
}
