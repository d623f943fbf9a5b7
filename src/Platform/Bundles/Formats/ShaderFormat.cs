using System.Text;

namespace Platform;

/// <summary>GLSL with a head that names the shader.</summary>
internal static class ShaderFormat
{
    public static AssetDraft Decode(AssetSource source)
    {
        var text = Encoding.UTF8.GetString(source.Bytes);
        return new AssetDraft(_ => new Shader(source.Stem, text));
    }

    /// <summary>A list of shader files or of "bundle:file".</summary>
    public static AssetDraft DecodeVariants(AssetSource source)
    {
        var json = source.Json;
        return new AssetDraft(others => new ShaderVariants(
        [
            .. json.EnumerateArray().Select(name => others.Find(name.GetString()!, typeof(Shader)) as Shader
                ?? throw new ContentException("", $"there is no shader {name}")),
        ]), json);
    }
}
