namespace Corvane.Dravolin.Match.Replay;

/// <summary>Finds the last goal on the film: the pictures in which its attack and its shot begin, and the one in which the ball is in.</summary>
internal sealed class LastGoal(Film film)
{
    // Seconds.
    /// <summary>From the pass to the shot at the most, and from the shot to the goal: what took longer was a run with the ball.</summary>
    private const float LongestAttack = 3, LongestShot = 2.2f;
    /// <summary>So much of the end of such a run is shown in place of a shot.</summary>
    private const float Dribble = 1;
    /// <summary>Shown before a kick.</summary>
    private const float RunUp = 0.5f;

    /// <summary>When the ball left somebody's feet, the last time and the time before.</summary>
    private int kick, kickBefore;

    /// <summary>The ball is in; -1: nobody has scored.</summary>
    public int Moment { get; private set; } = -1;
    public int Attack { get; private set; }
    public int Shot { get; private set; }

    /// <summary>Nobody has kicked the ball since, and it is still on the film.</summary>
    public bool IsLastPlay => Moment >= film.First && kick <= Moment;

    public void NoteKick() => (kick, kickBefore) = (film.Taken, kick);

    /// <summary>The ball is in the net.</summary>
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
