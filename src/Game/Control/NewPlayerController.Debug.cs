using System.Globalization;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Control;

public enum DebugAnimatorParam
{
    None, Direction, Speed, Angle, Passing, Shooting, Trick, IdlePivot, LocomotionPivot, TurnDot, XDot, ZDot, Tackling, Vybeh,
}

public enum DebugAnimatorParamType { None, Float, Bool }

/// <summary>What the animator's debug overlay shows of a player.</summary>
public partial class NewPlayerController
{
    public void UpdateDebugParam(DebugAnimatorParam param, DebugAnimatorParamType type, Text target)
    {
        if (type == DebugAnimatorParamType.Bool) target.Value = DebugFlag(param) ? "YES" : "no";
        else if (type == DebugAnimatorParamType.Float) target.Value = DebugNumber(param).ToString("0.00", CultureInfo.InvariantCulture);
    }

    private bool DebugFlag(DebugAnimatorParam param) => param switch
    {
        DebugAnimatorParam.Passing => IsPassingFull,
        DebugAnimatorParam.Shooting => IsShootingFull,
        DebugAnimatorParam.Trick => IsTrickFull,
        DebugAnimatorParam.IdlePivot => IsInIdlePivot || IsInIdleTransition,
        DebugAnimatorParam.LocomotionPivot => IsInLocomotionPivot || IsInLocomotionTransition,
        DebugAnimatorParam.Vybeh => IsInVybehFull,
        _ => false,
    };

    private float DebugNumber(DebugAnimatorParam param) => param switch
    {
        DebugAnimatorParam.Direction => Animator?.GetFloat(DirectionId) ?? 0,
        DebugAnimatorParam.Speed => Animator?.GetFloat(SpeedId) ?? 0,
        DebugAnimatorParam.Angle => Animator?.GetFloat(AngleId) ?? 0,
        DebugAnimatorParam.TurnDot => Strides.TurnDot,
        DebugAnimatorParam.XDot => xDot,
        DebugAnimatorParam.ZDot => zDot,
        _ => 0,
    };
}
