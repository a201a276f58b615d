namespace Corvane.Dravolin.ContentBuilder.Stadium;

/// <summary>Stands, people and boards round the pitch.</summary>
public static class StadiumPictures
{
    public static void Build(string folder)
    {
        CrowdPainter.Build(folder);
        BoardPainter.Build(folder);
        StandPainter.Build(folder);
    }
}
