import shell

GameButton { rank: "secondary" }
