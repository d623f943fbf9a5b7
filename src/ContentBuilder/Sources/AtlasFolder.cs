using SkiaSharp;

namespace ContentBuilder;

/// <summary>A folder "Name.atlas" whose pictures share one texture: the bundle "Name.assetbundle" has a sprite for each.</summary>
internal static class AtlasFolder
{
    public const string Extension = ".atlas";

    public static PackageFile Read(string place, string source)
    {
        var path = Path.ChangeExtension(place, BundleWriter.Extension);
        var files = Directory.GetFiles(source).Order(StringComparer.Ordinal).ToArray();
        if (files.Length == 0)
            throw new BuildException(source, "an atlas needs a picture");

        var name = Path.GetFileNameWithoutExtension(place);
        return new PackageFile(path, source, Stamps.OfFiles(files.SelectMany(SourceFile.InputsOf)), () => BundleWriter.Write(path, Pack(name, files)));
    }

    /// <summary>The texture comes first: a sprite that is named like the atlas has to win over it.</summary>
    private static List<(string Name, byte[] Content)> Pack(string atlas, string[] files)
    {
        var pictures = files.Where(static file => Path.GetExtension(file) != ".json").Select(Picture.Read).ToArray();
        var places = AtlasPlan.Place(pictures, out var width, out var height);
        var sprites = new List<(string, byte[])>();
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        for (var i = 0; i < pictures.Length; i++)
        {
            pictures[i].CopyTo(bitmap, places[i]);

            // Sprites count from the lower left corner.
            var (size, place) = (pictures[i].Bitmap.Info.Size, places[i]);
            var area = SKRectI.Create(place.X, height - place.Y - size.Height, size.Width, size.Height);
            sprites.Add((pictures[i].Name + ".sprite", SpriteText.Write(atlas + ".png", area, pictures[i].Border)));
        }

        return [(atlas + ".png", bitmap.Encode(SKEncodedImageFormat.Png, 100).ToArray()), .. sprites];
    }
}
