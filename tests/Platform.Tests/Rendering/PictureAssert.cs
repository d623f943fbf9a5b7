namespace Platform.Tests.Rendering;

internal static class PictureAssert
{
    /// <summary>Asserts the color of a texel, with a tolerance for rounding.</summary>
    public static void Shows(this Texture2D picture, int x, int y, Color32 expected, int tolerance = 2)
    {
        Color32 seen = picture.GetPixel(x, y);
        var difference = Math.Max(Math.Abs(seen.r - expected.r), Math.Max(Math.Abs(seen.g - expected.g), Math.Abs(seen.b - expected.b)));
        Assert.True(difference <= tolerance, $"({x}, {y}) is {seen}, not {expected}.");
    }
}
