namespace GameEngine.SceneNS;

/// <summary>Lights 3D scenes with lightmaps only, without a sky or ambient light.</summary>
internal static class SceneLighting
{
    public static void Show(params Texture?[] lightmaps)
    {
        var environment = Engine.Current.Graphics.Environment;
        environment.Lightmaps = lightmaps;
        environment.Skybox = null;
        (environment.AmbientColor, environment.AmbientIntensity) = (Color.Black, 0);
    }
}
