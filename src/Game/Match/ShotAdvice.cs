using Corvane.Dravolin.UI;
using Corvane.Engine.Storage;

namespace Corvane.Dravolin.Match;

/// <summary>Tells beginners what makes a shot go in, once the goalkeeper has saved two of theirs and none has gone in.</summary>
internal sealed class ShotAdvice(Game game) : MatchPart(game)
{
    private const string ToldKey = "shotAdviceTold";
    private const int SavesBetween = 2;
    private const float TimeToRead = 3; // seconds

    /// <summary>By then the user knows, or doesn't want to.</summary>
    private const int Most = 6;
    private static readonly string[] Words = ["advice_open_corner", "advice_middle"];

    private int? toldAt;

    private int Saved => Game.Stats.Stats((int)Game.Opponents(Game.UsersTeam).TeamSide).GetGkSavesTotal;
    private int Goals => Game.UsersTeam.TeamSide == TeamSide.Home ? Game.Score.HomeScore : Game.Score.AwayScore;

    /// <summary>Call this once in every frame of play.</summary>
    public void Update()
    {
        int saved = Saved;
        toldAt ??= saved; // a match that was left begins again without a word about earlier shots
        if (saved < toldAt + SavesBetween || Goals > 0 || !Game.UsersTeam.IsPlayerControlled) return;
        toldAt = saved;
        PreferenceStore memory = Game.World.Preferences;
        int told = memory.GetInt(ToldKey, 0);
        if (told >= Most) return;
        memory.SetInt(ToldKey, told + 1);
        Screens.Verdict.Say(Words[told % Words.Length], Theme.Azure, isSmall: true, seconds: TimeToRead);
    }
}
