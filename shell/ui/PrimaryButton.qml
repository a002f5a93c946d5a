import shell

GameButton { rank: "primary" }
