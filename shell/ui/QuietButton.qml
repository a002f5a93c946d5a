import shell

GameButton { rank: "quiet" }
