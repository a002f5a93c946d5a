import QtQuick
import shell

// A sentence on a sign-in screen's paper.
Words {
    size: Theme.body
    lineHeight: 1.1
}
