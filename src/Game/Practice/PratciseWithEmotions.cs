using Corvane.Dravolin.Pitch;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Practice;

/// <summary>Players who celebrate or despair at the end of an attempt.</summary>
public abstract class PratciseWithEmotions : PratciseData
{
    /// <summary>The user's players.</summary>
    protected SoccerPlayer[] Mates { get; set; } = [];
    /// <summary>Their opponents.</summary>
    protected SoccerPlayer[] Rivals { get; set; } = [];

    private static readonly int Standing = Animator.Id("Idle");

    private Vector3[] sparks = [];

    /// <summary>Sets where confetti flies up after a success.</summary>
    public virtual void InitParticles(IReadOnlyList<Vector3> places) => sparks = [.. places];

    public override void StartEmocie(bool winner)
    {
        foreach (SoccerPlayer player in Mates) Feel(player, winner);
        if (winner)
            foreach (Vector3 place in sparks) Cheer(place);
        foreach (SoccerPlayer player in Rivals)
            if (player is not ({ Type: FieldObjectType.Goalkeeper, HasBall: true } or { IsReleasing: true })) Feel(player, !winner);
    }

    private static void Feel(SoccerPlayer player, bool joy)
    {
        if (joy) player.Controller.Celebrate(true); else player.Controller.Cry(true, rootMotion: false);
    }

    public override void StopEmocie()
    {
        Calm(Mates);
        Calm(Rivals);

        static void Calm(SoccerPlayer[] players)
        {
            foreach (SoccerPlayer player in players)
            {
                player.Controller.Celebrate(false);
                player.Controller.Cry(false, rootMotion: false);
                player.Object.Get<Animator>()?.Play(Standing, 0); // start over, so that nobody is still sitting on the grass
            }
        }
    }

    public override void ResetSprint()
    {
        foreach (SoccerPlayer player in Mates) player.Controller.ResetSprintStamina();
    }
}
