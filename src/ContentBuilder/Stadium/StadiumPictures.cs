namespace Corvane.Dravolin.ContentBuilder.Stadium;

/// <summary>Draws stands, people and boards around the pitch.</summary>
public static class StadiumPictures
{
    public static void Build(string content, string result)
    {
        string folder = Path.Combine(result, "Stadium");
        CrowdPainter.Build(content, result);
        BoardPainter.Build(folder);
        StandPainter.Build(folder);
        TunnelPainter.Build(folder);
        BannerPainter.Build(folder);
    }
}
