namespace GameEngine.SceneNS;

// Overlays on the cells. All calls are forwarded to HexShowHelper.
public sealed partial class GridScene
{
    private static HexShowHelper Overlays => HexShowHelper.instance;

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

    public void ShowResHexHighLightRange(int center_r, int center_c, int range) =>
        HexShowHelper.ShowResHighLightRange(center_r, center_c, range);

    public void ClearResHexHighLight() => Overlays.ClearResHighLight();

    /// <summary>Outlines an area of effect. The RC index of its center identifies it in later calls.</summary>
    public void AddHexBuff(int center_r, int center_c, int range, byte level, byte relation) => Overlays.AddBuff(
        GridSceneDefine.GetDataIDByRC(center_r, center_c), HexNeighbors.GetRangeRC(center_r, center_c, range, 0), level, relation);

    public void UpdateHexBuff(int center_rc, byte level, byte relation) => Overlays.UpdateBuff(center_rc, level, relation);

    public void RemoveHexBuff(int center_rc) => Overlays.RemoveBuff(center_rc);

    public void ClearBuff() => Overlays.ClearBuff();
}
