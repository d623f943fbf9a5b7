namespace GameEngine.SceneNS;

/// <summary>The light of 3D scenes, which consists of lightmaps only: there is neither a sky nor ambient light.</summary>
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
