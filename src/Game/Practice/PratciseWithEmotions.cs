using Corvane.Dravolin.Pitch;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Practice;

/// <summary>Players who rejoice and despair at the end of an attempt.</summary>
public abstract class PratciseWithEmotions : PratciseData
{
    /// <summary>The user's players, and their opponents.</summary>
    protected SoccerPlayer[] Mates { get; set; } = [];
    protected SoccerPlayer[] Rivals { get; set; } = [];

    private static readonly int Standing = Animator.Id("Idle");

    private Vector3[] sparks = [];

    /// <summary>Where scraps fly up after a success.</summary>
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
                player.Object.Get<Animator>()?.Play(Standing, 0); // a new picture: nobody still sits in it from the last one
            }
        }
    }

    public override void ResetSprint()
    {
        foreach (SoccerPlayer player in Mates) player.Controller.ResetSprintStamina();
    }
}
