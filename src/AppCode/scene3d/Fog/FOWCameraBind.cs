namespace GameEngine.SceneNS;

/// <summary>Draws a fog over its camera's picture.</summary>
internal sealed class FOWCameraBind : Component
{
    public const int FogOfWar = 0;
    public const int CityFogType = 1;

    /// <summary>The overview map's fog, which sets itself.</summary>
    public static ICityFog? CityFog { get; set; }

    /// <summary>Switches a fog on or off on the current camera; the other one comes back when it is still on.</summary>
    public static void SetCameraBindState(int type, bool is_on)
    {
    }
}
