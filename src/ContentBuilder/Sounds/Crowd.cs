namespace Corvane.Dravolin.ContentBuilder.Sounds;

/// <summary>
/// The sound of many people, from content/Sounds/crowd.json. Each part does one thing. Every voice is generated separately; most are far away, and a
/// few are close enough to stand out.
/// </summary>
public sealed record Crowd(string Name, float Seconds, CrowdPart[] Parts)
{
    public bool Loop { get; init; }
    public float Peak { get; init; } = 0.7f;
    /// <summary>Strength of the echo from the stands.</summary>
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
