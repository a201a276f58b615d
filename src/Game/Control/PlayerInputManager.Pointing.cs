using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Control;

/// <summary>What lies under a finger.</summary>
public sealed partial class PlayerInputManager
{
    private static bool IsOnPitch(Vector3 point) => point is { X: > -100 and < 100, Z: > -65 and < 65 };

    /// <summary>Who was under the finger when it came down: until it is lifted he has run on, and the camera with him.</summary>
    private SoccerPlayer? pressedOn;

    /// <summary>
    /// The grass under a finger; a finger on one of his own men means him. Seen from so low the grass behind a man's chest lies
    /// a good pass farther away.
    /// </summary>
    private Vector3? PlaceUnder(Vector2 pixel)
    {
        bool isStill = !isSwiping && Vector2.Distance(swipeStart, pixel) < StillPart * Input.ScreenSize.Y;
        return ((isStill ? pressedOn : null) ?? MateUnder(pixel))?.Position.Flat() ?? PitchUnder(pixel);
    }

    private SoccerPlayer? MateUnder(Vector2 pixel)
    {
        Vector3 place = PitchUnder(pixel) ?? default;
        SoccerPlayer? meant = null;
        foreach (SoccerPlayer? mate in Player?.ParentTeam?.Players ?? [])
            if (mate != null && mate != Player && IsOnBody(mate, pixel) && (meant == null || Far(mate) < Far(meant))) meant = mate;
        return meant;

        float Far(SoccerPlayer man) => Vector3.DistanceSquared(man.Position, place);
    }

    private bool IsOnBody(SoccerPlayer man, Vector2 pixel)
    {
        const float halfBody = 0.2f; // of his height, with the room that a finger needs
        if (Eyes is not { } eyes) return false;
        Vector3 feet = eyes.WorldToScreen(man.Position.Flat()),
            head = eyes.WorldToScreen(man.Position.Flat() + new Vector3(0, PitchMeasures.BodyHeight, 0));
        return feet.Z > 0 && pixel.Y > feet.Y && pixel.Y < head.Y && MathF.Abs(pixel.X - feet.X) < (head.Y - feet.Y) * halfBody;
    }

    private Vector3? PitchUnder(Vector2 pixel) => OnPlane(pixel, Vector3.UnitY, Vector3.Zero);

    /// <summary>Where the line of sight through a pixel meets a plane; none behind the eye.</summary>
    private Vector3? OnPlane(Vector2 pixel, Vector3 normal, Vector3 point)
    {
        if (Eyes is not { } eyes) return null;
        (Vector3 from, Vector3 way) = eyes.ScreenRay(pixel);
        float slope = Vector3.Dot(way, normal);
        if (MathF.Abs(slope) < 1e-5f) return null;
        float far = Vector3.Dot(point - from, normal) / slope;
        return far > 0 ? from + way * far : null;
    }
}
