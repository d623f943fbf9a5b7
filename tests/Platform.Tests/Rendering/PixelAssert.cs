namespace Platform.Tests.Rendering;

internal static class PixelAssert
{
    /// <summary>Asserts the color of a texel, with a tolerance for rounding.</summary>
    public static void Shows(this Texture2D image, int x, int y, Color32 expected, int tolerance = 2)
    {
        Color32 actual = image.GetPixel(x, y);
        var difference = Math.Max(Math.Abs(actual.r - expected.r),
            Math.Max(Math.Abs(actual.g - expected.g), Math.Abs(actual.b - expected.b)));
        Assert.True(difference <= tolerance, $"({x}, {y}) is {actual}, not {expected}.");
    }
}
