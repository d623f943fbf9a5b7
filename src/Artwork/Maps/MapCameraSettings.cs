using GameEngine.SceneNS;

namespace Artwork.Maps;

/// <summary>The camera settings of the game's maps.</summary>
/// <remarks>The camera is closer than by default, since the season's fog would hide distant land.</remarks>
internal static class MapCameraSettings
{
    public static void ApplyTo(GridSceneData map)
    {
        ref var camera = ref map.camera_data;
        (camera.view_height, camera.view_angle) = (46, 50);
        (camera.min_angle, camera.max_angle) = (38, 62);
        (camera.min_scale, camera.max_scale) = (0.69f, 1.4f);

        // The limits differ between the sides, since the camera's target is to the lower left of the screen center.
        camera.fix_bound = new Vector4(-2, 6, -18, -14);
    }
}
