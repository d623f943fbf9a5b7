using System.Text;

namespace Platform;

/// <summary>
/// Shader files. Unless the file starts with "#name", the shader's name is the file's path in the bundle, without extension.
/// </summary>
internal static class ShaderFormat
{
    public static DecodedAsset Decode(AssetSource source)
    {
        var text = Encoding.UTF8.GetString(source.Bytes);

        // Shaders parse their source on first use. Parsing it here as well reports errors early.
        _ = ShaderFile.Parse(source.Stem, text);
        return new DecodedAsset(_ => new Shader(source.Stem, text));
    }

    /// <summary>Reads a list of shaders, each as a file name, as "bundle:file" or as the name of a built-in shader.</summary>
    public static DecodedAsset DecodeVariants(AssetSource source)
    {
        var json = source.Json;
        return new DecodedAsset(
            assets => new ShaderVariants([.. json.ReadItems("", name => Find(assets, name.Read<string>()))]), json);
    }

    /// <summary>Finds a shader in a bundle, or else among the built-in shaders.</summary>
    public static Shader Find(IAssetFinder assets, string name)
    {
        var shader = assets.Find(name, typeof(Shader)) is Shader bundled ? bundled : Shader.Find(name);
        return shader != null ? shader : throw new ContentException("shader", $"there is no shader {name}");
    }
}
