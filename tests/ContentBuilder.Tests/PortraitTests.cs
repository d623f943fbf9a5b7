using Artwork;
using SkiaSharp;

namespace ContentBuilder.Tests;

public class PortraitTests
{
    /// <summary>The size of portraits in the chat, in pixels.</summary>
    private const int Size = 48;

    [Fact]
    public void ChatPortraits_AreDistinguishable()
    {
        var people = Directory.GetFiles(Repository.Find("game/UI/Atlas/asset/Global_Hero.atlas"), "*.draw").Select(Paint).ToArray();

        Assert.True(people.Length >= 7);
        foreach (var (name, face) in people)
            Assert.All(people.Where(other => other.Name != name), other => Assert.True(Difference(face, other.Face) > 25, $"{name} looks like {other.Name}"));
    }

    private static (string Name, SKColor[] Face) Paint(string path)
    {
        var portrait = Drawing.Read(path);
        (portrait.Width, portrait.Height) = (Size, Size);
        using var bitmap = portrait.ToBitmap();
        using var face = new SKBitmap();
        Assert.True(bitmap.ExtractSubset(face, new SKRectI(Size / 4, Size / 8, Size * 3 / 4, Size * 3 / 4)));
        return (Path.GetFileNameWithoutExtension(path), face.Pixels);
    }

    /// <summary>The mean difference of all pixels, from 0 to 255.</summary>
    private static double Difference(SKColor[] one, SKColor[] other) =>
        one.Zip(other, static (a, b) => (Math.Abs(a.Red - b.Red) + Math.Abs(a.Green - b.Green) + Math.Abs(a.Blue - b.Blue)) / 3.0).Average();
}
