using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Functions for scripts to change the season, the weather, the decoration and the overlays on the cells. While there is no terrain, the
// weather and the roots of the map's objects can't be changed.
public sealed partial class GridScene
{
    // The distances and colors of the fog in spring, summer, autumn and winter.
    private static readonly float[] s_seasonFogStarts = [105, 105, 105, 100];
    private static readonly float[] s_seasonFogEnds = [180, 180, 180, 170];
    private static readonly Color[] s_seasonFogColors =
        [new(0.47f, 0.9f, 1), new(0.55f, 1, 0.92f), new(1, 0.95f, 0.78f), new(0.82f, 0.94f, 1)];

    private int _season;

    /// <summary>Whether a season was ever set. Until then the ground has no texture.</summary>
    private bool _isSeasonSet;

    /// <summary>
    /// The scene's light and fog. Scripts may adjust them; opening a map or changing the season resets the fog, and zooming resets its
    /// distances.
    /// </summary>
    public SceneEnvironment Environment => Engine.Current.Graphics.Environment;

    private static HexShowHelper Overlays => HexShowHelper.instance;

    /// <summary>Removes all object types so that the scripts can register theirs.</summary>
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

    public void SetAttachRootShow(bool is_show) => _terrain?.SetAttachRootVisible(is_show);

    public void SetScaleRootPos(Vector3 pos) => _terrain?.SetScaleRootPos(pos);

    public void SetScaleRootScale(float scale) => _terrain?.SetScaleRootScale(scale);

    /// <summary>Loads the textures that map the ground to weather regions.</summary>
    /// <param name="size">
    /// The weather shader's <c>_RegionSize</c>. Larger values narrow the strip along a region's border in which the weather fades out.
    /// </param>
    /// <param name="callback">Called when both textures are loaded, but not if one of them is missing.</param>
    public void OpenWeather(string? regionTexturePath, string? borderTexturePath, int size, Action? callback) =>
        _terrain?.Weather.Open(regionTexturePath, borderTexturePath, size, callback);

    public void SetWeatherObjectActive(bool active) => _terrain?.Weather.Show(active);

    /// <param name="data">The weather of each region.</param>
    public void SetWeatherMapData(int[] data) => _terrain?.Weather.SetRegionWeather(data);

    public int GetSeason() => _season;

    /// <param name="season">0 spring, 1 summer, 2 autumn, 3 winter.</param>
    /// <param name="force">Whether to reload the season if it is already the current one.</param>
    public void SetSeason(int season, bool force)
    {
        var isSeason = (uint)season < (uint)s_seasonFogColors.Length;
        GameLogger.Assert(isSeason, "季节传入错误:{0}", season);
        if (!isSeason || (_isSeasonSet && season == _season && !force))
            return;

        _season = season;
        _isSeasonSet = true;
        if (_terrain == null)
            return;

        _terrain.SetSeason(season);
        ResetFogData();
    }

    public static void SetHexShowColorDefine(string? define_name, int color_type, float r, float g, float b, float a) =>
        HexShowHelper.SetHexShowColorDefine(define_name, color_type, r, g, b, a);

    public void SetHexGridVisible(bool is_visible) => Overlays.SetVisible(is_visible);

    public void PushOneHexInfo(int r, int c, byte grid_type, byte main_color_type, byte sub_color_type) =>
        Overlays.PushOneHexInfo(r, c, grid_type, main_color_type, sub_color_type);

    public void SetHexShowAlphaFix(float fix_value) => Overlays.SetFixValue(fix_value);

    public void SetHexShowWaterLink(bool water_11_link, bool water_12_link) =>
        Overlays.SetHexShowWaterLink(water_11_link, water_12_link);

    public void RefrashHexShow() => Overlays.ForceRefrash();

    public void RefrashHexShow_OnlyNormal() => Overlays.ForceRefrash_OnlyNormal();

    public void RefrashHexShow_OnlySight() => Overlays.ForceRefrash_OnlySight();

    public void SetSightVisible(bool is_visible) => Overlays.SetSightVisible(is_visible);

    public void PushOneSightInfo(int r, int c, bool has_sight) => Overlays.PushOneSightInfo(r, c, has_sight);

    public void SetCustomSight(int r, int c, int range) => Overlays.SetCustomSight(r, c, range);

    /// <param name="rc_table">RC indices of the cells to show as visible.</param>
    public void SetCustomSight(int center_r, int center_c, int[] rc_table) =>
        Overlays.SetCustomSight(center_r, center_c, rc_table.ToCells());

    public void ClearCustomSight() => Overlays.ClearCustomSight();

    public void SetFogVisible(bool is_visible) => Overlays.SetFogVisible(is_visible);

    public void PushOneFogInfo(int r, int c, bool has_sight) => Overlays.PushOneFogInfo(r, c, has_sight);

    /// <summary>Outlines a cell.</summary>
    public void ShowHexHighLight(int center_r, int center_c) => Overlays.ShowHighLight(center_r, center_c, null, false);

    /// <param name="hl_rc_table">RC indices; null for the center cell only.</param>
    public void ShowHexHighLight(int center_r, int center_c, int[]? hl_rc_table) =>
        Overlays.ShowHighLightLuaTable(center_r, center_c, hl_rc_table);

    public void ShowHexHighLightRange(int center_r, int center_c, int range) =>
        Overlays.ShowHighLightRange(center_r, center_c, range);

    public void SetHighLightColor(Color c) => Overlays.SetHighLightColor(c);

    public void SetHighLightDefaultColor() => Overlays.SetHighLightDefaultColor();

    public void ClearHexHighLight() => Overlays.ClearHighLight();

    /// <summary>Highlights the cells that a view of about w × h cells around the center would show.</summary>
    public void ShowResHexHightLightViewable(int center_r, int center_c, int w, int h) =>
        Overlays.ShowResHightLightViewable(center_r, center_c, w, h);

    /// <summary>Highlights the cells within a range, independently of <see cref="ShowHexHighLightRange"/>.</summary>
    public void ShowResHexHighLightRange(int center_r, int center_c, int range) =>
        HexShowHelper.ShowResHighLightRange(center_r, center_c, range);

    public void ClearResHexHighLight() => Overlays.ClearResHighLight();

    /// <summary>Outlines an area of effect. The RC index of its center identifies it in later calls.</summary>
    public void AddHexBuff(int center_r, int center_c, int range, byte level, byte relation) => Overlays.AddBuff(
        GridSceneDefine.GetDataIDByRC(center_r, center_c), HexNeighbors.GetRangeRC(center_r, center_c, range, 0), level, relation);

    public void UpdateHexBuff(int center_rc, byte level, byte relation) => Overlays.UpdateBuff(center_rc, level, relation);

    public void RemoveHexBuff(int center_rc) => Overlays.RemoveBuff(center_rc);

    public void ClearBuff() => Overlays.ClearBuff();

    private void ResetFogData()
    {
        Environment.HasFog = true;
        Environment.FogColor = s_seasonFogColors[_season];
        Environment.FogMode = FogMode.Linear;
        CalcFog();
    }

    /// <summary>Moves the fog farther away if the view is zoomed out. Otherwise, the season's distances apply.</summary>
    private void CalcFog()
    {
        var distanceFactor = Math.Max(1, 1 / _viewScale);
        Environment.FogStart = s_seasonFogStarts[_season] * distanceFactor;
        Environment.FogEnd = s_seasonFogEnds[_season] * distanceFactor;
    }
}
