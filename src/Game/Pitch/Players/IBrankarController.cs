namespace Corvane.Dravolin.Pitch.Players;

/// <summary>What the goal, the match and the user tell a goalkeeper.</summary>
public interface IBrankarController
{
    bool CompleteBlock { get; set; }
    /// <summary>The ball or its carrier has become a threat.</summary>
    void AddTarget();
    void RemoveTarget();
    /// <summary>A shot is on its way.</summary>
    /// <param name="point">Where the ball will pass him.</param>
    /// <param name="timeToGoal">Seconds until then.</param>
    /// <param name="isGoal">The shot would go in.</param>
    /// <param name="cezBranu">The shot reaches the goal line.</param>
    /// <param name="canMiss">False when the user chose the dive himself.</param>
    void SetFocusPoint(Vector3 point, float timeToGoal, bool isGoal, bool cezBranu, bool canMiss = true);
    /// <summary>Only stores the point, because the user decides whether to dive.</summary>
    void SetFocusPointRaw(Vector3 point, float timeToGoal, bool isGoal, bool cezBranu);
    Vector3 FocusPointRaw { get; }
    /// <summary>He gets to the shot so late, or so far from his body, that he can't hold a hard one.</summary>
    bool CanOnlyParry => false;
    /// <summary>Makes him hold more shots.</summary>
    /// <param name="by">Share of all shots. Negative for a poor goalkeeper.</param>
    void RaiseHitChance(float by);
    /// <summary>How often he makes mistakes, compared with the shortest match.</summary>
    float Lapses { get; set; }
    /// <summary>He catches a penalty without having dived.</summary>
    void GrabBall(float height) { }
    /// <summary>His next kick is a goal kick.</summary>
    void KickinFromGround();
    void JumpLeft();
    void JumpRight();
}
