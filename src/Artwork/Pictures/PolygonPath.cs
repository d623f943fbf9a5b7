using SkiaSharp;

namespace Artwork;

internal static class PolygonPath
{
    public static SKPath Create(ReadOnlySpan<SKPoint> points, bool isClosed = true)
    {
        using var builder = new SKPathBuilder();
        builder.AddPoly(points, isClosed);
        return builder.Detach();
    }
}
