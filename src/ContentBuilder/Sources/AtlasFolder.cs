using System.Text.Json;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>
/// A folder whose images are packed into one texture. "Name.atlas" becomes the bundle "Name.assetbundle" with a sprite for each image.
/// </summary>
/// <remarks>"Name.sheet" becomes a bundle with a JSON file of the images' positions, as <c>ITBatch</c> needs it.</remarks>
internal static class AtlasFolder
{
    public const string Extension = ".atlas";
    public const string SheetExtension = ".sheet";

    private const string FramesFile = "Frames.json";
    private const string TextureFile = "Sheet.png";

    public static PackageFile CreatePackageFile(string relativePath, string sourceFolder)
    {
        var path = Path.ChangeExtension(relativePath, BundleWriter.Extension);
        var files = Directory.GetFiles(sourceFolder).Order(StringComparer.Ordinal).ToArray();
        if (files.Length == 0)
            throw new BuildException(sourceFolder, "an atlas needs at least one image");

        var name = Path.GetFileNameWithoutExtension(relativePath);
        var isSheet = Path.GetExtension(relativePath) == SheetExtension;
        return new PackageFile(path, sourceFolder, Fingerprints.GetFingerprint(files.SelectMany(SourceFile.FindInputs)),
            () => BundleWriter.Write(path,
                isSheet ? PackSheet(name, AtlasSheet.Create(files)) : PackSprites(name, AtlasSheet.Create(files))));
    }

    /// <summary>The texture comes first. If a sprite has the same name, it replaces the texture when the game loads the atlas.</summary>
    private static IEnumerable<(string Name, byte[] Content)> PackSprites(string atlasName, AtlasSheet sheet)
    {
        yield return (atlasName + ".png", sheet.Png);
        foreach (var (image, position) in sheet.Images)
        {
            // Sprite rectangles start at the lower left corner.
            var area = SKRectI.Create(new SKPointI(position.X, sheet.Size.Height - position.Y - image.Size.Height), image.Size);
            yield return (image.Name + ".sprite", SpriteWriter.Write(atlasName + ".png", area, image.Border));
        }
    }

    private static IEnumerable<(string Name, byte[] Content)> PackSheet(string name, AtlasSheet sheet)
    {
        var frames = sheet.Images.ToDictionary(static item => item.Image.Name + ".png", static item => new
        {
            frame = new { x = item.Position.X, y = item.Position.Y, w = item.Image.Size.Width, h = item.Image.Size.Height },
            rotated = false,
        });
        yield return (TextureFile, sheet.Png);
        yield return (FramesFile, JsonSerializer.SerializeToUtf8Bytes(new { frames, meta = new { size = new { w = sheet.Size.Width, h = sheet.Size.Height } } }));
        yield return (name + ".object", JsonSerializer.SerializeToUtf8Bytes(
            new { components = new { AssetList = new { list = new[] { TextureFile, FramesFile } } } }));
    }
}
