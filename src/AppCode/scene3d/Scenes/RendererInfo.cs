namespace GameEngine.SceneNS;

/// <summary>A renderer's part of the baked light.</summary>
public sealed class RendererInfo
{
    public Renderer? renderer;
    public int lightmapIndex;

    /// <summary>Width, height, left and bottom, from 0 to 1.</summary>
    public Vector4 lightmapOffsetScale;
}
