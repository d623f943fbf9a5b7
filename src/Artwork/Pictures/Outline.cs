/*
 * Builds a path through the given corners, which the caller has to dispose.
 */
using SkiaSharp;

namespace Artwork;

/// <summary>Creates polygon paths.</summary>
internal static class Outline
{
    public static SKPath Of(ReadOnlySpan<SKPoint> corners, bool isClosed = true)
    {
        using var builder = new SKPathBuilder();
        builder.AddPoly(corners, isClosed);
        return builder.Detach();
    }
}
