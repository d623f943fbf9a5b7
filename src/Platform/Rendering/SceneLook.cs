namespace Platform;

/// <summary>What holds for the whole scene's picture: fog, light and sky. The last writer wins.</summary>
public sealed class SceneLook
{
    private Texture?[] _lightmaps = [];

    public SceneLook() => Reset();

    public bool HasFog { get; set; }

    public FogMode FogMode { get; set; }

    public Color FogColor { get; set; }

    /// <summary>Where linear fog begins.</summary>
    public float FogStart { get; set; }

    /// <summary>Where linear fog hides everything.</summary>
    public float FogEnd { get; set; }

    /// <summary>The thickness of exponential fog.</summary>
    public float FogDensity { get; set; }

    /// <summary>The light that comes from everywhere.</summary>
    public Color AmbientColor { get; set; }

    public float AmbientIntensity { get; set; }

    /// <summary>Drawn behind everything by cameras that clear to the sky.</summary>
    public Material? Skybox { get; set; }

    /// <summary>The scene's baked light; reading and writing copy the list.</summary>
    public Texture?[] Lightmaps
    {
        get => [.. _lightmaps];
        set => _lightmaps = [.. value];
    }

    /// <summary>Makes everything as it is at the start.</summary>
    public void Reset()
    {
        HasFog = false;
        (FogMode, FogColor) = (FogMode.Linear, new Color(0.5f, 0.5f, 0.5f));
        (FogStart, FogEnd, FogDensity) = (0, 300, 0.01f);
        (AmbientColor, AmbientIntensity) = (new Color(0.45f, 0.48f, 0.55f), 1);
        Skybox = null;
        _lightmaps = [];
    }

    internal Texture? GetLightmap(int index) => (uint)index < (uint)_lightmaps.Length ? _lightmaps[index] : null;
}
