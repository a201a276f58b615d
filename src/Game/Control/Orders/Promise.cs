namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// What a press does now, as hints and buttons name it: pass or switch, shoot or tackle. Presses keep it, so that nobody gets something else than he
/// has read.
/// </summary>
internal sealed class Promise(PlayerInputManager hands) : HandsPart(hands)
{
    private Word passes, shoots, strokes;

    /// <summary>The pass key passes, now or by the next touch. Otherwise it gives another player.</summary>
    public bool Passes => passes.Says;
    /// <summary>The shoot key shoots, now or by the next touch. Otherwise it goes for the ball.</summary>
    public bool Shoots => shoots.Says;
    /// <summary>The word for the shoot key has been "shoot" for long enough to be read.</summary>
    public bool IsShotRead => shoots.Says && Time.Now - shoots.Since > Reads;
    private const float Reads = 0.25f; // seconds
    /// <summary>A click passes and a swipe shoots. Otherwise they switch and slide.</summary>
    public bool Strokes => strokes.Says;

    /// <summary>Called every frame.</summary>
    public void Watch()
    {
        if (Player == null) return;
        bool isFree = Game is { IsMatch: true } && Ball is { HasOwner: false };
        bool isOurs = (Ball?.Owner ?? Ball?.PreviousOwner) is not { ParentTeam.IsPlayerControlled: false }; // also in a level without a ball
        passes.Follow(isFree ? WouldPass : isOurs, isFree, Time.Now);
        shoots.Follow(isFree ? WouldShoot : isOurs, isFree, Time.Now);
        strokes.Follow(isFree ? TapsInPlay.IsStrokeAShot : isOurs, isFree, Time.Now);
        if (Game is not { IsMatch: true } || !OpenPlay) return;
        Hands.PassButton.SetHasBall(Passes);
        Hands.ShootButton.SetHasBall(Shoots);
    }

    private bool WouldPass => !IsDown && (LooseBall.IsPassedToHim || LooseBall.IsForNextTouch);
    private bool WouldShoot => WouldPass && !Chase.IsForFreeBall;
    /// <summary>He lies on the grass, and nobody else is about to take over.</summary>
    private bool IsDown => BallsWay.IsFelled(Player!) && !HandingOver.IsForOurBall;

    /// <summary>
    /// A free ball may change sides at any moment, and nobody can read flickering words. Once somebody has it, the word follows at once.
    /// </summary>
    private struct Word
    {
        private const float IsSure = 0.15f, Stays = 0.4f; // seconds
        private double? held; // when it was last as it should be
        public bool Says { get; private set; }
        public double Since { get; private set; }

        public void Follow(bool should, bool isInDoubt, double now)
        {
            if (should == Says) held = now;
            else if (!isInDoubt || held is not { } last || (now - last > IsSure && now - Since > Stays)) (Says, Since, held) = (should, now, now);
        }
    }
}
