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
    // The title below their number. The platform has none for a single one.
    readonly property var freeSpins: {
        const find = get, own = Texts.get;
        return (machine, count) => count === 1 ? own("SLOTS_FREE_ONE") : find(machine, "MachineName_FreeSpins_Left_Title");
    }
}
