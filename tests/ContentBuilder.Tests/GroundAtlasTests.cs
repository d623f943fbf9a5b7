using System.Text.RegularExpressions;
using Artwork;
using SkiaSharp;

namespace ContentBuilder.Tests;

public partial class GroundAtlasTests
{
    [Fact]
    public void AtlasConstants_InShader_MatchAtlas()
    {
        var numbers = Constant().Matches(File.ReadAllText(Repository.Find("game/scene/GridScene/shader.assetbundle/Atlas.glsl")))
            .ToDictionary(static match => match.Groups[1].Value, static match => int.Parse(match.Groups[2].Value));
        var kinds = Enum.GetNames<Ground>().Where(numbers.ContainsKey).ToArray();

        Assert.Equal(new GroundAtlas().Width, numbers["TexturesPerRow"] * numbers["TexturePixels"]);
        Assert.NotEmpty(kinds);
        Assert.All(kinds, kind => Assert.Equal((int)Enum.Parse<Ground>(kind), numbers[kind]));
    }

    [Fact]
    public void JpegImage_KeepsColors_AtBorderOfTextures()
    {
        using var image = SKBitmap.Decode(new TwoTextures().ToFiles("ground").Last().Content);

        Assert.InRange(image.GetPixel(31, 0).Red, 0, 10);
        Assert.InRange(image.GetPixel(32, 0).Red, 245, 255);
    }

    [GeneratedRegex(@"const \w+ (\w+) = (\d+)")]
    private static partial Regex Constant();

    private sealed class TwoTextures : Drawing
    {
        protected override bool IsOpaque => true;

        protected override void Draw(SKCanvas canvas)
        {
            canvas.Clear(SKColors.Lime);
            canvas.ClipRect(new SKRect(32, 0, 64, 64));
            canvas.Clear(SKColors.Red);
        }
    }
}
