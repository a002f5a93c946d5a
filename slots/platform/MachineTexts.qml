pragma Singleton
import QtQuick
import shell
import slots

// The texts of slot machines: a machine's own, what all machines share, or the app's.
QtObject {
    id: texts

    // MachineTexts.get(machine.gameId, "SLOTS_WHEEL"); {0}, {1} … stand for further values.
    readonly property var get: {
        MachineTranslator.version;
        Texts.language;
        return (machine, key, ...values) => MachineTranslator.find(machine, key, values);
    }
}
