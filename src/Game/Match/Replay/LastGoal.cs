namespace Corvane.Dravolin.Match.Replay;

/// <summary>Finds the last goal in the recording: where the attack and the shot begin, and when the ball is in.</summary>
internal sealed class LastGoal(Film film)
{
    // Seconds.
    private const float LongestAttack = 3; // from the pass to the shot
    private const float LongestShot = 2.2f; // from the shot to the goal; anything longer was a run with the ball
    private const float Dribble = 1; // how much of such a run is shown instead of a shot
    private const float RunUp = 0.5f; // shown before a kick

    /// <summary>When the ball was last kicked.</summary>
    private int kick;
    /// <summary>The kick before that.</summary>
    private int kickBefore;

    /// <summary>When the ball went in. -1 if nobody has scored.</summary>
    public int Moment { get; private set; } = -1;
    public int Attack { get; private set; }
    public int Shot { get; private set; }

    /// <summary>Nobody has kicked the ball since the goal, and the goal is still in the recording.</summary>
    public bool IsLastPlay => Moment >= film.First && kick <= Moment;

    public void NoteKick() => (kick, kickBefore) = (film.Taken, kick);

    /// <summary>Called when the ball is in the net.</summary>
    public void Note()
    {
        Moment = film.Taken;
        bool wasShot = Moment - kick < LongestShot * Film.PerSecond;
        int shot = (wasShot ? kick : Moment - Pictures(Dribble)) - Pictures(RunUp), pass = (wasShot ? kickBefore : kick) - Pictures(RunUp);
        Attack = film.SceneBegins(Moment - 1, notBefore: Math.Max(pass, shot - Pictures(LongestAttack)));
        Shot = Math.Max(shot, Attack);
    }

    private static int Pictures(float seconds) => (int)(seconds * Film.PerSecond);
}
