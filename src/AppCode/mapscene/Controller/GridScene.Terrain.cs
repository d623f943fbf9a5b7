namespace GameEngine.SceneNS;

// What the scripts change about the terrain and hang into it. Without a terrain there is nothing to reach.
public sealed partial class GridScene
{
    /// <summary>Forgets all kinds of objects, for the scripts to name theirs.</summary>
    public static void ClearResType() => GridObjResHelper.instance.ClearResType();

    /// <param name="obj_path">The part of the bundles' names that tells the kind.</param>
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

    /// <summary>What the scripts' own objects on the map hang under.</summary>
    public SceneObject? GetTerrainRoot() => _terrain?._attach_root;

    /// <summary>What a zoom into a city moves and grows.</summary>
    public SceneObject? GetScaleRoot() => _terrain?._scale_root;

    public void SetAttachRootShow(bool is_show) => _terrain?.ShowAttachRoot(is_show);

    public void SetScaleRootPos(Vector3 pos) => _terrain?.SetScaleRootPos(pos);

    public void SetScaleRootScale(float scale) => _terrain?.SetScaleRootScale(scale);

    /// <summary>Loads the textures that tell the regions of the weather.</summary>
    /// <param name="size">For the weather's material.</param>
    /// <param name="callback">Called once both textures are there or missing.</param>
    public void OpenWeather(string? regionTexturePath, string? borderTexturePath, int size, Action? callback) =>
        _terrain?.Weather.Open(regionTexturePath, borderTexturePath, size, callback);

    public void SetWeatherObjectActive(bool active) => _terrain?.Weather.Show(active);

    /// <param name="data">The weather of each region.</param>
    public void SetWeatherMapData(int[] data) => _terrain?.Weather.SetRegions(data);
}
