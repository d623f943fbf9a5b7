namespace GameEngine.SceneNS;

/// <summary>The light of 3D scenes, which consists of lightmaps only: there is neither a sky nor ambient light.</summary>
internal static class SceneLight
{
    public static void Show(params Texture?[] lightmaps)
    {
        var look = Engine.Current.Graphics.Look;
        look.Lightmaps = lightmaps;
        look.Skybox = null;
        (look.AmbientColor, look.AmbientIntensity) = (Color.Black, 0);
    }
}
