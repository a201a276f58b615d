using System.Numerics;
using Corvane.Dravolin.Match.Markers;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Tests;

public class EdgeSignTests
{
    /// <summary>Otherwise the user wouldn't know who gets the pass, because the ring is outside the picture too.</summary>
    [Theory]
    [InlineData(-1), InlineData(1)]
    public void A_receiver_outside_the_picture_has_a_sign_at_its_edge(int side)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1.5f);
        SoccerPlayer mate = match.Mine.Players[5]!; // a player without the ball
        var sign = new EdgeSign();
        PutAt(new Vector3(90 * side, 0, 0));
        Assert.Equal(1, sign.Alpha);
        float middle = (sign.Offset.X + sign.Width / 2) / match.World.Ui.Size.X;
        Assert.InRange(side > 0 ? 1 - middle : middle, 0, 0.05f);
        PutAt(match.Ball.Position + new Vector3(6, 0, 0));
        Assert.Equal(0, sign.Alpha);

        void PutAt(Vector3 place)
        {
            mate.SetPosition(place, useDefaultY: true);
            for (int frame = 0; frame < 20; frame++) sign.PointTo(match.World, mate, "9", Colour.White, hasThumbs: false);
        }
    }
}
