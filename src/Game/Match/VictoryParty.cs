/*
 * Poses the winning team as a group, round a hero or round the player with the cup, and then films
 * it. Gather or GatherRoundCup comes first: both match players to a table of parts by index
 * through Arrange, and place the goalkeeper separately. Arrange notes the spinning pair in
 * dancers, and GatherRoundCup the cup and its carrier in lifted. Film is stepped once a frame and
 * reads both fields; while they are null, only the camera moves.
 */
using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Animation;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match;

/// <summary>Those who have won, all in one picture, and each is glad in his own way.</summary>
internal sealed class VictoryParty(Game game) : MatchPart(game)
{
    private static readonly Vector2 HoppersAt = new(-3.3f, 1.2f);

    /// <summary>Round the hero, who rides on a mate's back. Whoever clings to somebody comes after him.</summary>
    private static readonly Reveller[] RoundHero =
    [
        new(default, 25, Joy.Carries), Reveller.OnBack, new(new(2.9f, 0.8f), -50, Joy.Catches), Reveller.InArms,
        Reveller.InHalfRing(0, isLast: false, HoppersAt),
        Reveller.InHalfRing(1, isLast: true, HoppersAt), Reveller.InHalfRing(-1, isLast: true, HoppersAt),
        new(new(1.4f, 3), 10, Joy.JumpAndPunch), new(new(-1.2f, 3.4f), -8, Joy.ArmsWide), new(new(-7.5f, -1.5f), -93, Joy.KneeSlide),
    ];

    /// <summary>Two bow to the cup.</summary>
    private static readonly Reveller[] RoundCup =
    [
        new(new(2.7f, -0.3f), 75, Joy.Hails), new(new(-2.7f, -0.1f), -70, Joy.Hails),
        new(new(5.1f, 0.9f), -50, Joy.Catches), Reveller.InArms, new(new(-4.9f, 0.8f), -30, Joy.Carries), Reveller.OnBack,
        new(new(1.6f, 2.9f), 10, Joy.JumpAndPunch), new(new(-1.5f, 3.1f), -8, Joy.Fists), new(new(3.1f, 3.9f), 15, Joy.ArmsWide),
    ];

    private static readonly Reveller KeeperByHero = new(new(5.2f, 0.2f), 30, Joy.KeepersOwn),
        KeeperByCup = new(new(-6.9f, 2.4f), -30, Joy.KeepersOwn);

    /// <summary>
    /// Set once the InArms part is filled. It has index 3 in both tables, so that takes at least
    /// four men.
    /// </summary>
    private (SoccerPlayer Catches, SoccerPlayer Leaps)? dancers;
    private (SceneObject Cup, SoccerPlayer Captain)? lifted;

    public void Gather(Team winners, SoccerPlayer middle, Vector3 eye)
    {
        // Stays the centre of the picture even if the goalkeeper stood there and is himself moved
        // aside below.
        Vector3 there = middle.Position;
        // Goalkeepers don't ride: their captain lets another one.
        SoccerPlayer hero = middle.Type == FieldObjectType.Goalkeeper ? Mates(winners, middle)[0] : middle;
        SoccerPlayer[] mates = Mates(winners, hero);
        // The hero goes second because the part at index 1 is OnBack; the first mate, at index 0,
        // carries him.
        Arrange([.. mates.Take(1), hero, .. mates.Skip(1)], RoundHero, there, eye);
        if (winners.Brankar is { IsDummy: false } keeper) Place(keeper, KeeperByHero, there, eye, 0);
    }

    public void GatherRoundCup(SceneObject cup, Team winners, SoccerPlayer carrier, Vector3 eye)
    {
        lifted = (cup, carrier);
        carrier.SetAngle(Mathx.YawOf(eye));
        Arrange(Mates(winners, carrier), RoundCup, carrier.Position, eye);
        // A goalkeeper who carries the cup is the centre of the picture and must not be moved to
        // its edge.
        if (winners.Brankar is { IsDummy: false } keeper && keeper != carrier) Place(keeper, KeeperByCup, carrier.Position, eye, 0);
    }

    private static SoccerPlayer[] Mates(Team team, SoccerPlayer middle) =>
        [.. team.Players.OfType<SoccerPlayer>().Where(p => p != middle && p.Type == FieldObjectType.FieldPlayer)];

    /// <summary>
    /// Needs at least one man. Men beyond the last part stay where they are, and parts beyond the
    /// last man remain empty.
    /// </summary>
    private void Arrange(SoccerPlayer[] men, Reveller[] parts, Vector3 middle, Vector3 eye)
    {
        const float offbeat = 0.37f;
        men[0].ParentTeam!.BlockGoalPlayerAnimations(false);
        for (int i = 0; i < Math.Min(men.Length, parts.Length); i++)
        {
            // These joys start at different points, or the men would move in unison: index 1 gets
            // 0.37, index 7 gets 2.59 % 1 = 0.59.
            bool isInStep = parts[i].How is not (Joy.JumpAndPunch or Joy.ArmsWide or Joy.Fists or Joy.Hails);
            // The bearer is the man just before, already placed in this loop, so his position and
            // direction are final.
            if (parts[i].Clings) ClingTo(men[i - 1], men[i], parts[i]);
            else Place(men[i], parts[i], middle, eye, isInStep ? 0 : i * offbeat % 1);
            if (parts[i] == Reveller.InArms) dancers = (men[i - 1], men[i]);
        }
    }

    /// <summary>
    /// Place and angle are relative to the bearer's own direction instead of the camera's, so the
    /// man goes round with him when he turns.
    /// </summary>
    private static void ClingTo(SoccerPlayer bearer, SoccerPlayer man, Reveller part) =>
        Place(man, part, bearer.Position, bearer.Object.Forward, 0);

    private static void Place(SoccerPlayer man, Reveller part, Vector3 middle, Vector3 way, float offset)
    {
        man.Position = middle + GoalParty.Beside(way, part.Place);
        man.SetAngle(Mathx.YawOf(way) + part.Turned);
        man.Controller.Rejoice(part.How, offset);
    }

    /// <summary>The camera comes slowly nearer, and a little round them.</summary>
    /// <param name="seconds">Until it is there.</param>
    public IEnumerator<Wait> Film(Vector3 seen, Vector3 eye, (float Far, float Near) from, float seconds)
    {
        const float high = 2.1f, middle = 1.9f, spins = 80, begins = 9, ends = -5; // degrees
        SceneObject camera = Cameras.vCameras[Core.VirtualCamera_Trophy].Transform!;
        // The camera arrives after a third of this time and then stands still, while the pair
        // keeps spinning and the cup is still held.
        for (float time = 0; time < seconds * 3; time += Time.DeltaTime)
        {
            float there = Mathx.Clamp01(time / seconds);
            Vector3 way = Vector3.Transform(eye, Mathx.Turn(Mathx.Lerp(begins, ends, there)));
            // The distances multiply the eye vector, so they are true units only if its length is
            // 1.
            camera.Position = seen + way * Mathx.Lerp(from.Far, from.Near, there) + Vector3.UnitY * high;
            camera.Rotation = Mathx.LookRotation(seen + Vector3.UnitY * middle - camera.Position);
            if (dancers is { } pair)
            {
                pair.Catches.SetAngle(pair.Catches.Object.Yaw + spins * Time.DeltaTime);
                // Must follow the turn, because it reads the bearer's new direction.
                ClingTo(pair.Catches, pair.Leaps, Reveller.InArms);
            }
            HoldUp();
            yield return Wait.Frame;
        }
    }

    /// <summary>The cup stands in his hands, however tall he is and however high he lifts it.</summary>
    private void HoldUp()
    {
        const float grip = 0.1f;
        if (lifted is not var (cup, man) || man.Object.Get<Animator>() is not { Body: { } body }) return;
        Vector3 left = man.Object.ToWorld(body.Joint(Bone.HandL)), right = man.Object.ToWorld(body.Joint(Bone.HandR));
        cup.Position = (left + right) / 2 + Vector3.UnitY * grip;
    }
}
