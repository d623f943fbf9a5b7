namespace GameEngine.SceneNS;

/// <summary>Keeps which part of the baked light shines on each renderer below its object.</summary>
public sealed class PrefabLightmapData : Component
{
    public List<RendererInfo>? m_RendererInfo = [];

    /// <summary>Takes over what the renderers have.</summary>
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
                    lightmapOffsetScale = renderer.LightmapPlace,
                });
            }
        }
    }

    /// <summary>Gives the renderers what was kept.</summary>
    /// <param name="index">The lightmap for all of them; -1 for each its own.</param>
    public void LoadLightmap(int index)
    {
        foreach (var info in m_RendererInfo ?? [])
        {
            if (info.renderer == null)
                continue;

            info.renderer.LightmapIndex = index == -1 ? info.lightmapIndex : index;
            info.renderer.LightmapPlace = info.lightmapOffsetScale;
        }
    }
}
