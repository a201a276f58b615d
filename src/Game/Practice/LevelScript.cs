namespace Corvane.Dravolin.Practice;

/// <summary>What the rules of a level expect in its file: names, separated by blanks; "guards:2" means at least two of them.</summary>
public sealed record Needs(string Places = "", string Zones = "", string Props = "", string Numbers = "");

/// <summary>Rules by their name in the files of content/Levels.</summary>
public sealed record LevelScript(string Name, Func<PratciseData> Make, Needs Needs);
