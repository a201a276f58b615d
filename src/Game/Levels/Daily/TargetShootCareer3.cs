namespace Corvane.Dravolin.Levels.Daily;

/// <summary>The same with cones, which are lighter and lie down sooner.</summary>
internal sealed class TargetShootCareer3 : BowlingCareer
{
    protected override float Patience => 3;
    protected override string Kind => "cone";
}
