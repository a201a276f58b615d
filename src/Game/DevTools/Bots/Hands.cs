using System.Numerics;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.DevTools.Bots;

/// <summary>What every pretended player presses, by the same way as a real one.</summary>
public abstract class Hands : Component
{
    protected const Key PassKey = Key.K, ShootKey = Key.L, SpecialKey = Key.J;

    private readonly float[] letGoAt = new float[Enum.GetValues<Key>().Length];

    protected override void Update()
    {
        for (int i = 0; i < letGoAt.Length; i++)
        {
            if (letGoAt[i] <= 0 || (letGoAt[i] -= Time.UnscaledDeltaTime) > 0) continue;
            Input.SetKey((Key)i, false);
        }
    }

    /// <summary>The nearest of the eight ways that arrows have.</summary>
    protected void Run(Vector3 way)
    {
        Vector3 right = World.Stage.Camera!.Object.Right.Flat().Normalized(), ahead = new(-right.Z, 0, right.X);
        way = way.Flat().Normalized();
        float x = Vector3.Dot(way, right), y = Vector3.Dot(way, ahead);
        const float eighth = 0.383f;
        Input.SetKey(Key.Right, x > eighth);
        Input.SetKey(Key.Left, x < -eighth);
        Input.SetKey(Key.Up, y > eighth);
        Input.SetKey(Key.Down, y < -eighth);
    }

    protected void Hold(Key key, float seconds)
    {
        if (letGoAt[(int)key] > 0) return;
        Input.SetKey(key, true);
        letGoAt[(int)key] = seconds;
    }

    protected void Tap(Key key) => Hold(key, 0.06f);

    protected void Sprint() => Input.SetKey(SpecialKey, true);
    protected void Release(Key key)
    {
        if (letGoAt[(int)key] <= 0) Input.SetKey(key, false);
    }
}
