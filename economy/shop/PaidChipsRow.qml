import shell

// Chips that are paid for and have not come yet.
GiftRow {
    picture: "chip-gold"
    title: Texts.get("PURCHASE_PENDING_TITLE")
    hint: Texts.get("PURCHASE_PENDING_HINT")
    buttonName: "BTN_CollectPaid"
    buttonText: Texts.get("COLLECT")
    textWidth: 1080
}
