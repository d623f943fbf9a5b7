namespace Platform;

/// <summary>What holds for the whole scene's picture: fog, light and sky. The last writer wins.</summary>
public sealed class SceneLook
{
    private Texture?[] _lightmaps = [];

    public bool HasFog { get; set; }

    public FogMode FogMode { get; set; } = FogMode.Linear;

    public Color FogColor { get; set; } = new(0.5f, 0.5f, 0.5f);

    /// <summary>Where linear fog begins.</summary>
    public float FogStart { get; set; }

    /// <summary>Where linear fog hides everything.</summary>
    public float FogEnd { get; set; } = 300;

    /// <summary>The thickness of exponential fog.</summary>
    public float FogDensity { get; set; } = 0.01f;

    /// <summary>The light that comes from everywhere.</summary>
    public Color AmbientColor { get; set; } = new(0.45f, 0.48f, 0.55f);

    public float AmbientIntensity { get; set; } = 1;

    /// <summary>Drawn behind everything by cameras that clear to the sky.</summary>
    public Material? Skybox { get; set; }

    /// <summary>The scene's baked light; reading and writing copy the list.</summary>
    public Texture?[] Lightmaps
    {
        get => [.. _lightmaps];
        set => _lightmaps = [.. value];
    }

    internal Texture? GetLightmap(int index) => (uint)index < (uint)_lightmaps.Length ? _lightmaps[index] : null;
}
