using System.Text.Json;

namespace Artwork;

/// <summary>Creates the files of a bundle from a ".figure" file.</summary>
internal static class FigureFiles
{
    private const string SharedBundlePrefix = "Model/Figure:";

    /// <summary>Returns the skinned model with its clips.</summary>
    /// <remarks>
    /// Instanced figures also get a static body, a simplified one for distant figures, the texture that animates both, and an object that
    /// renders the body.
    /// </remarks>
    public static IEnumerable<(string Name, byte[] Content)> Create(Figure figure, string name)
    {
        yield return (name + "_bones.glb", GlbWriter.Write(figure, name + "_skin", includeBones: true));
        if (figure.IsSingle)
            yield break;

        var (frames, _) = VertexAnimationBaker.Bake(figure);
        yield return (name + "_body.glb", GlbWriter.Write(figure, name + "_body", includeBones: false));
        yield return (name + "_far.glb", GlbWriter.Write(figure, name + "_body", includeBones: false, useCoarseMesh: true));
        yield return (name + "_frames.png", frames);
        yield return (name + "_frames.png.json", ToJson(new { filter = nameof(TextureFilter.Point) }));
        yield return (name + "_body.material", ToJson(new
        {
            shader = SharedBundlePrefix + "Figure",
            properties = new { _MainTex = SharedBundlePrefix + "Colors", _Frames = name + "_frames", _Armies = Palette.ArmyCount },
        }));
        yield return (name + "_skin.material", ToJson(new { shader = "Lit", properties = new { _MainTex = SharedBundlePrefix + "Colors" } }));
        yield return (name + ".object", ToJson(new
        {
            components = new { MeshRenderer = new { mesh = name + "_body.glb", sharedMaterial = name + "_body.material" } },
        }));
    }

    private static byte[] ToJson(object value) => JsonSerializer.SerializeToUtf8Bytes(value);
}
