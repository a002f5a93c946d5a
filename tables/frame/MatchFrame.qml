import tables

// The table of a game with matches: what all tables share, the scores between rounds, and the end.
TableFrame {
    id: frame

    overlays: [
        ScoreTable { controller: frame.controller },
        MatchEnd { controller: frame.controller }
    ]
}
