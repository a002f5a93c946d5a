pragma Singleton
import QtQuick
import shell

// How an option's value reads: a key has its text, a number says what it counts.
QtObject {
    function of(option: var): string {
        const number = Number(option.value);
        if (!option.value || isNaN(number))
            return Texts.get(option.value ?? "") || (option.value ?? "");
        if (option.id === "points")
            return Texts.get("GOAL_POINTS", number);
        if (option.id === "rounds")
            return Texts.get("GOAL_ROUNDS", number);
        return Texts.amount(number);
    }
    // For who sees only this of the option. How long a match takes is part of what one pays for.
    function chosen(option: var): string {
        if (option.value !== "METAKEY_ANY")
            return of(option);
        return option.id === "points" || option.id === "rounds" ? Texts.get("LENGTH_ANY") : "";
    }
    function nameOf(id: string): string {
        return Texts.get("OPTION_" + id.toUpperCase());
    }
}
