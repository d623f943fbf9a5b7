namespace Platform;

/// <summary>Fog, ambient light, sky and lightmaps of the whole scene.</summary>
public sealed class SceneEnvironment
{
    private Texture?[] _lightmaps = [];

    public SceneEnvironment() => Reset();

    public bool HasFog { get; set; }

    public FogMode FogMode { get; set; }

    public Color FogColor { get; set; }

    /// <summary>Distance at which linear fog begins.</summary>
    public float FogStart { get; set; }

    /// <summary>Distance from which linear fog hides everything.</summary>
    public float FogEnd { get; set; }

    /// <summary>Density of exponential fog.</summary>
    public float FogDensity { get; set; }

    /// <summary>Light from all directions.</summary>
    public Color AmbientColor { get; set; }

    public float AmbientIntensity { get; set; }

    /// <summary>Drawn behind everything by cameras with <see cref="Camera.ShowsSkybox"/>.</summary>
    public Material? Skybox { get; set; }

    /// <summary>Baked lighting. Getting and setting copies the array.</summary>
    public Texture?[] Lightmaps
    {
        get => [.. _lightmaps];
        set => _lightmaps = [.. value];
    }

    /// <summary>Restores the defaults.</summary>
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
