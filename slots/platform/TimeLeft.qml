pragma Singleton
import QtQuick
import shell

// How long something at the slots stays: `TimeLeft.of(90)`, in minutes, by the two largest units that say something.
QtObject {
    function of(minutes) {
        const hours = Math.floor(minutes / 60);
        if (hours >= 24)
            return Texts.get("SLOTS_DAYS_LEFT", Math.floor(hours / 24), hours % 24);
        if (hours > 0)
            return Texts.get("SLOTS_HOURS_LEFT", hours, minutes % 60);
        return minutes > 0 ? Texts.get("SLOTS_MINUTES_LEFT", minutes) : Texts.get("SLOTS_SECONDS_LEFT");
    }
}
