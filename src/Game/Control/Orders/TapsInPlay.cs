using System.Numerics;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>A tap passes or changes the man, a swipe shoots or slides.</summary>
internal sealed class TapsInPlay(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>So near a tap means the man: a team-mate, or the one who runs to the ball already.</summary>
    public const float TapReach = 5, ReceiverReach = 8;

    public void Swipe()
    {
        if (HasBall)
        {
            if (OpenPlay && SteersOutfield && Gestures.MeansToWin)
            {
                Special.StepOut();
                return;
            }
            CurrentController!.BreakOffTrick();
            if (MateBehind is { } mate && CanPressPassButton) PassTo(mate.Position, mate);
            else if (CanPressShootButton) SwipeShots.Shoot();
            return;
        }
        bool mineArrives = LooseBall.Arrives
            || (Ball is { HasOwner: false, IsMoving: true } && Ball.PreviousOwner is { } passer && passer.ParentTeam == Player!.ParentTeam);
        if (mineArrives && SteersOutfield && OpenPlay && CanPressShootButton) Kicks.ShootFirstTime(isSwipe: true);
        else if (Situation.MaySwipeSlide && SteersOutfield && CurrentController!.CanTackle && !CurrentController.IsSlideFull())
        {
            CurrentController.UpdateSprint(false);
            Vector2 way = Gestures.SwipeEnd - Gestures.SwipeStart;
            Special.SlideTackle(way != Vector2.Zero ? StickView.OnPitch(World, new Vector3(way, 0)) : CurrentController.LookDirection);
        }
    }

    /// <summary>Nobody shoots at his own goal: a stroke back to one of his men, or a click with a hasty hand, is for the man.</summary>
    private SoccerPlayer? MateBehind =>
        OpenPlay && Game is { IsMatch: true } && Player is { ParentTeam: { } team } me && Pointing.MateUnder(Gestures.SwipeEnd) is { } mate
            && (mate.Position.X - me.Position.X) * team.FieldSide.Attack() < 0 ? mate : null;

    private void PassTo(Vector3 place, SoccerPlayer? mate)
    {
        var pass = new Pass(place, Game?.TapPassPower ?? 1, mate);
        if (CurrentController!.CanPass) Kicks.Play(pass);
        else Kicks.PassWhenReady(pass);
    }

    public void Tap()
    {
        if (Pointing.PlaceUnder(Gestures.SwipeEnd) is not { } hit) return;
        SoccerPlayer? meant = Pointing.MateMeant(Gestures.SwipeEnd);
        bool isTackle = Gestures.TapsForBall && (meant == null || meant == Player) && OpenPlay && SteersOutfield;
        if (Ball!.HasOwner && HasBall)
        {
            if (isTackle)
            {
                Special.StepOut();
                return;
            }
            if (!Pointing.IsOnPitch(hit) || !CanPressPassButton)
            {
                if (CanPressShootButton && SteersOutfield && SwipeShots.PointsAtGoal) SwipeShots.Shoot();
                return;
            }
            CurrentController!.BreakOffTrick();
            PassTo(hit, meant);
        }
        else if (LooseBall.Arrives)
        {
            // Who taps the running man once more means him, not a pass to where he is.
            if (!Kicks.PassesFirstTime && !isTackle && Vector3.Distance(hit, Player!.Position) > ReceiverReach)
                Kicks.PassFirstTime(new Pass(hit, MathF.Min(Vector3.Distance(hit, Ball.Position) / 70, 0.8f), meant));
        }
        else if (Player!.ParentTeam?.GetClosestPlayer(hit, null, false) is { } mate && Vector3.Distance(mate.Position, hit) < TapReach)
            Switching.SwitchTo(mate);
        else Switching.ChangePlayer();
    }
}
