using System.Text.Json;

namespace Artwork;

/// <summary>Creates the files of a bundle from a ".figure" file.</summary>
internal static class FigureFiles
{
    private const string Shared = "Model/Figure:";

    /// <summary>Returns the skinned model with its clips.</summary>
    /// <remarks>
    /// Instanced figures also get a static body, a simplified one for distant figures, the texture that animates both, and an object that
    /// renders the body.
    /// </remarks>
    public static IEnumerable<(string Name, byte[] Content)> Create(Figure figure, string name)
    {
        yield return (name + "_bones.glb", GlbWriter.Write(figure, name + "_skin", hasBones: true));
        if (figure.IsSingle)
            yield break;

        var (frames, _) = VertexAnimationBaker.Bake(figure);
        yield return (name + "_body.glb", GlbWriter.Write(figure, name + "_body", hasBones: false));
        yield return (name + "_far.glb", GlbWriter.Write(figure, name + "_body", hasBones: false, isCoarse: true));
        yield return (name + "_frames.png", frames);
        yield return (name + "_frames.png.json", Json(new { filter = nameof(TextureFilter.Point) }));
        yield return (name + "_body.material", Json(new
        {
            shader = Shared + "Figure",
            properties = new { _MainTex = Shared + "Colors", _Frames = name + "_frames", _Armies = Palette.Armies },
        }));
        yield return (name + "_skin.material", Json(new { shader = "Lit", properties = new { _MainTex = Shared + "Colors" } }));
        yield return (name + ".object", Json(new
        {
            components = new { MeshRenderer = new { mesh = name + "_body.glb", sharedMaterial = name + "_body.material" } },
        }));
    }

    private static byte[] Json(object value) => JsonSerializer.SerializeToUtf8Bytes(value);
}
