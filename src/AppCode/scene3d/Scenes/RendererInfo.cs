namespace GameEngine.SceneNS;

/// <summary>The part of a lightmap that a renderer uses.</summary>
public sealed class RendererInfo
{
    public Renderer? renderer;
    public int lightmapIndex;

    /// <summary>Width, height, left and bottom in texture coordinates.</summary>
    public Vector4 lightmapOffsetScale;
}
