namespace GameEngine.SceneNS;

/// <summary>The properties of the overview map's fog that the camera needs.</summary>
internal interface ICityFog
{
    bool enable_fow { get; }

    int worldSize { get; }

    Texture2D? texture0 { get; }

    /// <summary>Whether the fog is shown in the map editor, which can also show borders.</summary>
    bool USE_FOR_EDITOR { get; }

    bool SHOW_BORD { get; }
}
