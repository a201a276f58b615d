using System.Numerics;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>He stands with the ball before the right goal, turns to aim, and has one shot.</summary>
internal abstract class AimedShot : LevelFrame
{
    private const float LineShare = 0.85f;

    private AimLine line = null!;
    private bool hasShot;

    protected override void Build() => line = AimLine.On(this, Game);

    /// <summary>Nearer to the middle at first; then from the near and from the far side.</summary>
    protected Vector3 DrawSpot() => Game.ActualObjectives switch
    {
        2 => new Vector3(65, 0, Random.Range(15f, 25)),
        1 => new Vector3(67.5f, 0, Random.Range(-15f, -5)),
        var k => new Vector3(70 - 2.5f * k, 0, Random.Range(-5f, 5)),
    };

    protected void StandAt(Vector3 spot, Vector3 facing)
    {
        hasShot = false;
        Me.SetPosition(spot, useDefaultY: true);
        Me.Controller.LookAt(facing);
        Me.Controller.LockMovement(true);
        line.Length = LineShare * Vector3.Distance(spot, RightGoal);
    }

    protected override void Tick(float dt)
    {
        if (!Ball.HasOwner) hasShot = true;
        bool cameBack = hasShot && Ball.HasOwner, lies = !Ball.HasOwner && !Ball.IsMoving;
        if (cameBack || lies) Fail();
    }

    protected override void BallLeft(bool goal, bool behindGoal, bool aut)
    {
        if (goal) Success(); else Fail();
    }
}
