namespace Corvane.Dravolin.Levels.Daily;

/// <summary>Like bowling, but with cones, which are lighter and come to rest sooner.</summary>
internal sealed class TargetShootCareer3 : BowlingCareer
{
    protected override float Patience => 3;
    protected override string Kind => "cone";
}
