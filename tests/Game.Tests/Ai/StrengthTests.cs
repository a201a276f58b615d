using Corvane.Dravolin.Ai;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Tests;

public class StrengthTests
{
    private static Strength Of(int rating, UserSide user, int length = 1, int ease = 0,
        TeamPositionType role = TeamPositionType.Midfielder, int lead = 0, float form = 0) =>
        Strength.Of(new TeamAttributes { Attack = rating, Midfield = rating, Defense = rating },
            role, new Occasion(user, length, ease, lead, Form: form));

    /// <summary>
    /// In no match does a better rating make a player worse at anything. The best are better than the poorest at everything, unless even the poorest
    /// run at full speed.
    /// </summary>
    [Theory]
    [InlineData(UserSide.None, 1), InlineData(UserSide.None, 5)]
    [InlineData(UserSide.Own, 1), InlineData(UserSide.Own, 5)]
    [InlineData(UserSide.Opponents, 1), InlineData(UserSide.Opponents, 5)]
    public void A_better_rating_makes_a_better_player(UserSide user, int length)
    {
        const int Poorest = 55, Best = 95;
        const float FullSpeed = 1;
        const float AsRated = -0.1f; // on such a day the user's opponents play about as well as they are rated
        float[] poorest = Skills(Poorest), last = poorest;
        for (int rating = Poorest + 1; rating <= Best; rating++)
        {
            float[] now = Skills(rating);
            Assert.All(now.Zip(last), skill => Assert.True(skill.First >= skill.Second, $"{rating}: {skill}"));
            last = now;
        }
        Assert.All(last.Zip(poorest), skill => Assert.True(skill.First > skill.Second || skill.Second == FullSpeed, $"{skill}"));

        float[] Skills(int rating)
        {
            Strength s = Of(rating, user, length, form: AsRated);
            return [s.Handling, s.Vision, -s.PassSpread, -s.ShotSpread, -s.ForcedMarkingTimeout, -s.AimFault, s.Finishing, s.Speed, s.Saves];
        }
    }

    /// <summary>
    /// Longer matches have more chances, so keepers make fewer mistakes and the user's shots stray more. Only the user's own keeper makes more
    /// mistakes, because his opponents have few shots.
    /// </summary>
    [Fact]
    public void Longer_matches_have_safer_keepers_and_wilder_shots()
    {
        foreach (UserSide user in Enum.GetValues<UserSide>())
            Assert.True(Of(75, user, length: 5).Lapses < Of(75, user).Lapses == (user != UserSide.Own), $"{user}");
        Assert.True(Of(75, UserSide.Own, length: 5).AimFault > Of(75, UserSide.Own).AimFault);
    }

    [Fact]
    public void Ease_makes_only_the_users_opponents_worse()
    {
        Assert.Equal(Of(70, UserSide.Opponents), Of(80, UserSide.Opponents, ease: 10));
        Assert.Equal(Of(80, UserSide.Own), Of(80, UserSide.Own, ease: 10));
        Assert.Equal(Of(80, UserSide.None), Of(80, UserSide.None, ease: 10));
    }

    /// <summary>Strokes are slower and less precise than keys, so their users get easier opponents. Nobody else changes.</summary>
    [Fact]
    public void Users_who_play_by_strokes_get_easier_opponents()
    {
        for (int length = 1; length <= 5; length++)
        {
            Assert.True(Saves(UserSide.Opponents, length, Hand.Strokes) < Saves(UserSide.Opponents, length, Hand.Keys), $"{length}");
            Assert.Equal(Saves(UserSide.Own, length, Hand.Strokes), Saves(UserSide.Own, length, Hand.Keys));
        }

        static float Saves(UserSide user, int length, Hand hand) =>
            Strength.Of(new TeamAttributes { Defense = 75 }, TeamPositionType.Defender, new Occasion(user, length, Hand: hand)).Saves;
    }

    /// <summary>Luck evens out over a longer match, so a good or bad day has to weigh more there.</summary>
    [Fact]
    public void Only_the_users_opponents_have_good_and_bad_days_and_most_in_long_matches()
    {
        Assert.True(Of(75, UserSide.Opponents, 5, form: 1).Speed < Of(75, UserSide.Opponents, 5, form: -1).Speed);
        Assert.InRange(Day(UserSide.Opponents, 1), 0.1f, Day(UserSide.Opponents, 5) / 1.5f);
        Assert.Equal(0, Day(UserSide.Own, 5));

        static float Day(UserSide user, int length) => Of(75, user, length, form: -1).Saves - Of(75, user, length, form: 1).Saves;
    }

    [Fact]
    public void The_users_opponents_spare_themselves_when_they_lead_and_most_in_long_matches()
    {
        Assert.True(Spared(UserSide.Opponents, 5, lead: -2) < 0, "who is behind gives more");
        Assert.InRange(Spared(UserSide.Opponents, 1, lead: 2), 0.1f, Spared(UserSide.Opponents, 5, lead: 2) / 1.5f);
        Assert.Equal(0, Spared(UserSide.Own, 5, lead: 2));
        Assert.True(Of(95, UserSide.Opponents, length: 5, lead: -9).ShotSpread > 0, "even at full effort shots stray");

        static float Spared(UserSide user, int length, int lead) => Of(70, user, length).Saves - Of(70, user, length, lead: lead).Saves;
    }

    /// <summary>If they just left the ball to the user, beating them would be no fun.</summary>
    [Fact]
    public void The_weakest_opponents_still_go_for_the_ball_but_lose_more_duels()
    {
        Strength weakest = Of(55, UserSide.Opponents, length: 5, form: 1), best = Of(95, UserSide.Opponents, length: 5, form: -1);
        Assert.InRange(weakest.GraceForUser + weakest.ForcedMarkingTimeout, 0, 4);
        Assert.InRange(weakest.Outwitted, best.Outwitted + 0.3f, 0.9f);
    }
}
