using System.Text;

namespace Platform;

/// <summary>Shader files, named by their path in the bundle.</summary>
internal static class ShaderFormat
{
    public static AssetDraft Decode(AssetSource source)
    {
        var text = Encoding.UTF8.GetString(source.Bytes);

        // The shader reads its text when it is first drawn with; mistakes shall show here.
        _ = ShaderFile.Read(source.Stem, text);
        return new AssetDraft(_ => new Shader(source.Stem, text));
    }

    /// <summary>A list of shader files or of "bundle:file".</summary>
    public static AssetDraft DecodeVariants(AssetSource source)
    {
        var json = source.Json;
        return new AssetDraft(
            others => new ShaderVariants([.. json.EnumerateArray().Select(name => Find(others, name.GetString()!))]), json);
    }

    /// <summary>A shader of a bundle, else one of the platform's own.</summary>
    public static Shader Find(IAssetFinder others, string name)
    {
        var shader = others.Find(name, typeof(Shader)) is Shader bundled ? bundled : Shader.Find(name);
        return shader != null ? shader : throw new ContentException("shader", $"there is no shader {name}");
    }
}
