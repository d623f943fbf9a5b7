namespace GameEngine.SceneNS;

/// <summary>Stores the lightmap settings of all renderers that belong to its object or the object's children.</summary>
public sealed class PrefabLightmapData : Component
{
    public List<RendererInfo>? m_RendererInfo = [];

    /// <summary>Stores the current settings of the renderers.</summary>
    public void SaveLightmap()
    {
        m_RendererInfo = [];
        var found = new List<Renderer>();
        SceneObject.GetAllInChildren(found, includeInactive: true);
        foreach (var renderer in found)
        {
            if (renderer.LightmapIndex != -1)
            {
                m_RendererInfo.Add(new RendererInfo
                {
                    renderer = renderer,
                    lightmapIndex = renderer.LightmapIndex,
                    lightmapOffsetScale = renderer.LightmapScaleOffset,
                });
            }
        }
    }

    /// <summary>Applies the stored settings to the renderers.</summary>
    /// <param name="index">The lightmap for all renderers; -1 to use the stored ones.</param>
    public void LoadLightmap(int index)
    {
        foreach (var info in m_RendererInfo ?? [])
        {
            if (info.renderer == null)
                continue;

            info.renderer.LightmapIndex = index == -1 ? info.lightmapIndex : index;
            info.renderer.LightmapScaleOffset = info.lightmapOffsetScale;
        }
    }
}

/// <summary>The part of a lightmap that a renderer uses.</summary>
public sealed class RendererInfo
{
    public Renderer? renderer;
    public int lightmapIndex;

    /// <summary>Width, height, left and bottom in texture coordinates.</summary>
    public Vector4 lightmapOffsetScale;
}
