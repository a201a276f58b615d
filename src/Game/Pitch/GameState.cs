namespace Corvane.Dravolin.Pitch;

public enum GameState
{
    Unknown = 0,
    /// <summary>The teams walk out and the line-ups are shown.</summary>
    MatchPreview = 1,
    Kickoff = 2,
    /// <summary>Open play, including throw-ins, the computer's goal kicks and waiting for the user to tap.</summary>
    Match = 3,
    PenaltyAttacking = 4,
    PenaltyDefending = 5,
    Corner = 6,
    FreeKick = 7,
    ThrowIn = 8,
    /// <summary>A goal kick taken by the user's goalkeeper.</summary>
    BrankarKickIn = 9,
}
