namespace GameEngine.SceneNS;

/// <summary>What the camera's fog needs of the overview map's.</summary>
internal interface ICityFog
{
    bool enable_fow { get; }

    int worldSize { get; }

    Texture2D? texture0 { get; }

    /// <summary>Whether the map's makers see it, with the borders that they may show.</summary>
    bool USE_FOR_EDITOR { get; }

    bool SHOW_BORD { get; }
}
