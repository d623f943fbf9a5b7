/*
 * Builds a polygon path from points; the caller owns the result and disposes it.
 */
using SkiaSharp;

namespace Artwork;

internal static class PolygonPath
{
    public static SKPath Create(ReadOnlySpan<SKPoint> points, bool close = true)
    {
        using var builder = new SKPathBuilder();
        builder.AddPoly(points, close);
        return builder.Detach();
    }
}
