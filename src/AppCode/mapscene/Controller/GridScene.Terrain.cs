namespace GameEngine.SceneNS;

// Lets the scripts change the terrain and attach objects to it. Most calls do nothing while there is no terrain.
public sealed partial class GridScene
{
    /// <summary>Removes all object types, so that the scripts can register theirs.</summary>
    public static void ClearResType() => GridObjResHelper.instance.ClearResType();

    /// <param name="obj_path">The part of the asset bundles' names that identifies the type.</param>
    public static void AddGridObjResType(int type_uid, string obj_path, bool need_season, bool need_level, bool need_snow_flag) =>
        GridObjResHelper.instance.AddResType(type_uid, obj_path, need_season, need_level, need_snow_flag);

    public void SetUseRiverState(bool is_use)
    {
        USE_RIVER_EX = is_use;
        _terrain?.SetUseRiverState(is_use);
    }

    public void SetTerrainObjLevel(int terrain_obj_level)
    {
        TERRAIN_OBJ_LEVEL = terrain_obj_level;
        _terrain?.SetTerrainObjLevel(terrain_obj_level);
    }

    /// <summary>The parent of the scripts' own objects on the map.</summary>
    public SceneObject? GetTerrainRoot() => _terrain?._attach_root;

    /// <summary>The parent of everything that is scaled while the view zooms into a city.</summary>
    public SceneObject? GetScaleRoot() => _terrain?._scale_root;

    public void SetAttachRootShow(bool is_show) => _terrain?.ShowAttachRoot(is_show);

    public void SetScaleRootPos(Vector3 pos) => _terrain?.SetScaleRootPos(pos);

    public void SetScaleRootScale(float scale) => _terrain?.SetScaleRootScale(scale);

    /// <summary>Loads the textures that map the ground to weather regions.</summary>
    /// <param name="size">The weather shader's <c>_RegionSize</c>.</param>
    /// <param name="callback">Called once both textures are loaded. If one of them is missing, it isn't called.</param>
    public void OpenWeather(string? regionTexturePath, string? borderTexturePath, int size, Action? callback) =>
        _terrain?.Weather.Open(regionTexturePath, borderTexturePath, size, callback);

    public void SetWeatherObjectActive(bool active) => _terrain?.Weather.Show(active);

    /// <param name="data">The weather of each region.</param>
    public void SetWeatherMapData(int[] data) => _terrain?.Weather.SetRegions(data);
}
