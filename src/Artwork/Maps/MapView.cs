using GameEngine.SceneNS;

namespace Artwork.Maps;

/// <summary>How the game's maps are looked at; from farther away all would lie in the season's mist.</summary>
internal static class MapView
{
    public static void SetOn(GridSceneData map)
    {
        ref var camera = ref map.camera_data;
        (camera.view_height, camera.view_angle) = (46, 50);
        (camera.min_angle, camera.max_angle) = (38, 62);
        (camera.min_scale, camera.max_scale) = (0.69f, 1.4f);

        // The look point lies left of and below the middle of the screen.
        camera.fix_bound = new Vector4(-2, 6, -18, -14);
    }
}
