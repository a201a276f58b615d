using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Engine.Storage;

namespace Corvane.Dravolin.Match;

/// <summary>Tells beginners what makes a shot go in, once the goalkeeper has saved two of theirs and none has gone in.</summary>
internal sealed class ShotAdvice(Game game) : MatchPart(game)
{
    private const string ToldKey = "shotAdviceTold";
    private const int SavesBetween = 2;
    private const float TimeToRead = 3; // seconds
    private const float StillKnown = 2.5f; // seconds after the shot in which the user knows what the advice is about

    /// <summary>By then the user knows, or doesn't want to.</summary>
    private const int Most = 6;
    private const float TooFar = 55; // units to the goal

    /// <summary>The number of saves when he was last told, and in the last frame.</summary>
    private int? toldAt, seen;
    private double shotAt;
    /// <summary>Where the user's team last had the ball, in units before the opponents' goal and to the side of it.</summary>
    private Vector2 shotFrom;

    private int Saved => Game.Stats.Stats((int)Game.Opponents(Game.UsersTeam).TeamSide).GetGkSavesTotal;
    private int Goals => Game.UsersTeam.TeamSide == TeamSide.Home ? Game.Score.HomeScore : Game.Score.AwayScore;

    /// <summary>Call this once in every frame of play.</summary>
    public void Update()
    {
        if (Ball.Owner?.ParentTeam is { } team && team == Game.UsersTeam)
            (shotAt, shotFrom) = (Time.Now, new(PitchMeasures.HalfLength - Ball.Position.X * team.FieldSide.Attack(), MathF.Abs(Ball.Position.Z)));
        int saved = Saved;
        toldAt ??= saved; // a match that was left begins again without a word about earlier shots
        bool isJustSaved = saved > seen && Time.Now - shotAt < StillKnown;
        seen = saved;
        if (!isJustSaved || saved < toldAt + SavesBetween || Goals > 0 || !Game.UsersTeam.IsPlayerControlled) return;
        toldAt = saved;
        PreferenceStore memory = Game.World.Preferences;
        int told = memory.GetInt(ToldKey, 0);
        if (told >= Most) return;
        memory.SetInt(ToldKey, told + 1);
        Screens.Verdict.Say(Words, Theme.Azure, isSmall: true, seconds: TimeToRead, besideClock: false); // there are the hints for the keys
    }

    private string Words => shotFrom.Length() > TooFar ? "advice_nearer"
        : shotFrom.Y > MathF.Max(shotFrom.X, PitchMeasures.GoalHalfWidth) ? "advice_middle"
        : Controls is { OnlyPoints: true } ? "advice_open_corner" : "advice_steer";
}
