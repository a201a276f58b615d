namespace Corvane.Dravolin.ContentBuilder.Sounds;

/// <summary>
/// Many people at once, as content/Sounds/crowd.json describes them: each part of them does one thing. Every voice is a single one;
/// most are far away, a few so near that they can be told apart.
/// </summary>
public sealed record Crowd(string Name, float Seconds, CrowdPart[] Parts)
{
    public bool Loop { get; init; }
    public float Peak { get; init; } = 0.7f;
    /// <summary>Echo of the stands.</summary>
    public float Echo { get; init; } = 0.9f;

    public int Takes { get; init; } = 1;

    public IEnumerable<(string Name, Func<Wave> Play)> AllTakes => Wave.Takes(Name, Takes, Play);

    private Wave Play(int take)
    {
        var wave = new Wave(Seconds, 2);
        var random = new Random(Name.Sum(c => c * 17) + take);
        foreach (CrowdPart part in Parts) part.Add(wave, Loop, random);
        Room.Add(wave, Echo, Loop, size: 1.7f);
        if (!Loop) wave.Soften(0.01f, 0.5f);
        return wave.Master(Peak, drive: 1.2f);
    }
}
