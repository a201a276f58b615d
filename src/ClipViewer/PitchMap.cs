/*
 * Draws one moment of the game into a rectangle of a canvas that the caller provides, with corner
 * as its upper left. The order matters, as later things cover earlier ones: grass, lines, players,
 * then ball and words. All of it shares one paint, whose style and colour are changed on the way
 * and also used by the local function Box.
 */
using Corvane.Dravolin.Ai;
using SkiaSharp;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>Draws the whole pitch from above like a coach: home red, away blue, each player with his direction and the opponent he marks.</summary>
internal static class PitchMap
{
    public const int Width = 420, Height = 280;
    /// <summary>
    /// Scale is pixels per unit, so the map is about 205 units wide. Man is a radius in pixels,
    /// Soon is in seconds.
    /// </summary>
    private const float Scale = 2.05f, Man = 4.5f, Soon = 0.5f;

    public static void Draw(SKCanvas canvas, Game game, SKPoint corner, SKFont font, string words)
    {
        using var ink = new SKPaint { IsAntialias = true, Color = new SKColor(58, 126, 62) };
        canvas.DrawRect(corner.X, corner.Y, Width - 2, Height - 2, ink);
        (ink.Style, ink.Color) = (SKPaintStyle.Stroke, new SKColor(150, 200, 150));
        const float length = PitchMeasures.HalfLength, width = PitchMeasures.HalfWidth;
        const float deep = PitchMeasures.PenaltyAreaDepth, wide = PitchMeasures.PenaltyAreaHalfWidth;
        Box(-length, -width, length, width);
        Box(-length, -wide, deep - length, wide);
        Box(length - deep, -wide, length, wide);
        // A box without width makes the halfway line.
        Box(0, -width, 0, width);
        foreach (SoccerPlayer man in game.AllPlayers)
        {
            SKPoint at = At(man.Position);
            bool home = man.ParentTeam == game.TeamA;
            (ink.Style, ink.Color) = (SKPaintStyle.Fill, home ? new SKColor(230, 60, 50) : new SKColor(50, 90, 235));
            canvas.DrawCircle(at, Man, ink);
            (ink.Style, ink.Color) = (SKPaintStyle.Stroke, SKColors.White);
            if (man.IsPlayerControlled) canvas.DrawCircle(at, Man + 2, ink);
            if (man is AiTestPlayer { MarkedPlayer: { } marked })
            {
                ink.Color = SKColors.Black;
                canvas.DrawLine(at, At(marked.Position), ink);
                // Back to white for the line that shows his direction.
                ink.Color = SKColors.White;
            }
            // Reaches as far as he gets in half a second at this speed: 8 units per second give 4
            // units, or about 8 pixels. Below about 4.4 it stays inside his disc.
            canvas.DrawLine(at, At(man.Position + man.Object.Forward * (man.Controller.RealAvgSpeed * Soon)), ink);
        }
        (ink.Style, ink.Color) = (SKPaintStyle.Fill, SKColors.Yellow);
        canvas.DrawCircle(At(game.Ball.Position), 3, ink);
        canvas.DrawText(words, corner.X + 6, corner.Y + 14, SKTextAlign.Left, font, ink);

        // Z points up on the map. The extra 6 pixels move the pitch down, away from the words.
        SKPoint At(Vector3 place) => new(corner.X + Width / 2 + place.X * Scale, corner.Y + Height / 2 + 6 - place.Z * Scale);
        void Box(float left, float low, float right, float high)
        {
            // High gives the upper edge, so the width and height below come out positive.
            SKPoint from = At(new Vector3(left, 0, high)), to = At(new Vector3(right, 0, low));
            canvas.DrawRect(from.X, from.Y, to.X - from.X, to.Y - from.Y, ink);
        }
    }
}
