namespace Corvane.Dravolin.ContentBuilder.Stadium;

/// <summary>People and boards round the pitch.</summary>
public static class StadiumPictures
{
    public static void Build(string folder)
    {
        CrowdPainter.Build(folder);
        BoardPainter.Build(folder);
    }
}
