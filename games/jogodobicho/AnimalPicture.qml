import QtQuick
import shell

// One of the 25 animals, by its number.
Picture {
    property int animal: 0

    name: animal > 0 ? "animal-" + ["ostrich", "eagle", "donkey", "butterfly", "dog", "goat", "ram", "camel", "snake", "rabbit", "horse", "elephant", "rooster",
                                    "cat", "crocodile", "lion", "monkey", "pig", "peacock", "turkey", "bull", "tiger", "bear", "deer", "cow"][animal - 1] : ""
}
