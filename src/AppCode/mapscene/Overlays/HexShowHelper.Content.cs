namespace GameEngine.SceneNS;

// Sets what the overlays show: owners, sight, fog, highlights and areas of effect.
public sealed partial class HexShowHelper
{
    // Types of cells.
    internal const byte GRID_TYPE_NONE = 0;             // not set by the scripts
    internal const byte GRID_TYPE_SINGLE = 1;           // land in its owner's color
    internal const byte GRID_TYPE_MULTI = 2;            // land with a second color over its owner's
    internal const byte GRID_TYPE_BUILD_SINGLE = 3;     // like GRID_TYPE_SINGLE, with a building
    internal const byte GRID_TYPE_BUILD_MULTI = 4;      // like GRID_TYPE_MULTI, with a building
    internal const byte GRID_TYPE_WATER = 5;

    /// <summary>Key of the cells with buildings in the last argument of <see cref="PushArrayHexInfo"/>.</summary>
    private const int BuiltAreaKey = 99;

    public static Color defaultHighLightColor { get; set; } = new(1, 1, 0.86f, 0.1f);

    public static Color defaultBuffColor { get; set; } = new(1, 1, 0.86f, 0.8f);

    /// <summary>Whether the territory is drawn in the map editor's colors.</summary>
    public bool EDITOR_USE
    {
        get => _territory.IsEditorMode;
        set => _territory.IsEditorMode = value;
    }

    /// <param name="define_name">"hex_border_color", "hex_color", "hex_hold_color" or "hex_sub_color"; other names are ignored.</param>
    public static void SetHexShowColorDefine(string? define_name, int color_type, float r, float g, float b, float a) =>
        TerritoryPalette.FindByName(define_name)?.SetColor(color_type, new Vector4(r, g, b, a));

    /// <summary>Shows or hides the owners' colors and borders.</summary>
    public void SetVisible(bool is_visible)
    {
        _territory.IsShown = is_visible;
        if (is_visible)
            RedrawTerritory(HexShowLuaControlCase.SetVisible);
    }

    public void PushOneHexInfo(int r, int c, byte grid_type, byte main_color_type, byte sub_color_type)
    {
        _territory.SetCellInfo(r, c, new HEX_RC_INFO(grid_type, main_color_type, sub_color_type));
        _sight.Invalidate();
    }

    public void ClearHexInfo()
    {
        _territory.ClearCellInfo();
        _sight.Invalidate();
    }

    [LuaVisible(false)]
    public HEX_RC_INFO GetHexInfo(int r, int c) => _territory.GetCellInfo(r, c);

    [LuaVisible(false)]
    public HEX_RC_INFO GetHexInfo(int rc_index)
    {
        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        return _territory.GetCellInfo(row, col);
    }

    /// <summary>Sets all cells in a range of rows and columns to the same values, and redraws them.</summary>
    public void FillHexInfo(int min_r, int min_c, int max_r, int max_c, byte grid_type, byte main_color_type, byte sub_color_type)
    {
        var window = CellWindow.Create(min_r, min_c, max_r, max_c);
        for (var row = window.StartRow; row < window.EndRow; row++)
        {
            for (var col = window.StartCol; col < window.EndCol; col++)
                PushOneHexInfo(row, col, grid_type, main_color_type, sub_color_type);
        }

        UpdateRender(min_r, min_c, max_r, max_c, force: true);
    }

    /// <summary>
    /// Sets the owners of all cells in a range of rows and columns, clears all other cells, and redraws the range. If a table is invalid,
    /// throws before changing anything.
    /// </summary>
    /// <param name="hex_table">
    /// A table for each owner, with the blocks ("big_rcs") and cells ("rcs") they own; null to clear all cells. Cells without an owner get
    /// color 1, the first owner gets color 2.
    /// </param>
    /// <param name="area_rcs_table">Cells by the color to draw over the owner's; 99 marks cells with buildings.</param>
    public void PushArrayHexInfo(
        int min_r, int min_c, int max_r, int max_c,
        ILuaTable[]? hex_table, Dictionary<int, int[]>? area_rcs_table)
    {
        var land = hex_table == null ? null : new LandOwnership(hex_table, area_rcs_table);
        ClearHexInfo();
        var window = CellWindow.Create(min_r, min_c, max_r, max_c);
        for (var row = window.StartRow; land != null && row < window.EndRow; row++)
        {
            for (var col = window.StartCol; col < window.EndCol; col++)
            {
                var area = land.GetArea(row, col);
                var owner = (byte)(land.GetOwner(row, col) + 1);
                PushOneHexInfo(row, col, area == BuiltAreaKey ? GRID_TYPE_BUILD_MULTI : GRID_TYPE_MULTI, owner, area == BuiltAreaKey ? (byte)1 : area);
            }
        }

        UpdateRender(min_r, min_c, max_r, max_c, force: true);
    }

    /// <summary>Sets the opacity of the territory, from 0 to 1.</summary>
    public void SetFixValue(float fix_value)
    {
        _territory.Opacity = fix_value;
        ForceRefrash();
    }

    /// <summary>Sets which of the two types of water count as linked and are therefore drawn in blue.</summary>
    public void SetHexShowWaterLink(bool water_11_link, bool water_12_link)
    {
        _territory.IsWaterLinked = (water_11_link, water_12_link);
        ForceRefrash();
    }

    public void PushOneSightInfo(int r, int c, bool has_sight) => _sight.SetSeen(r, c, has_sight);

    /// <summary>Shows the cells within a range as visible, instead of those that the player sees.</summary>
    public void SetCustomSight(int r, int c, int range) => SetCustomSight(r, c, HexNeighbors.GetRangeRC(r, c, range, 0));

    public void SetCustomSight(int r, int c, Vector2i[] rc_list)
    {
        _sight.SetCustomSight(rc_list);
        DrawSight(_drawnCells);
    }

    public void ClearCustomSight()
    {
        _sight.ClearCustomSight();
        DrawSight(_drawnCells);
    }

    public void SetSightVisible(bool is_visible)
    {
        if (is_visible == _sight.IsShown)
            return;

        _sight.IsShown = is_visible;
        DrawSight(_drawnCells);
    }

    public void PushOneFogInfo(int r, int c, bool has_fog) => _fog.SetFog(r, c, has_fog);

    public void SetFogVisible(bool is_visible)
    {
        _fog.IsShown = is_visible;
        DrawFog();
    }

    /// <param name="hl_rc_list">Null for the center cell only.</param>
    /// <param name="blink_range">Whether to fill the cells as well as outline them.</param>
    public void ShowHighLight(int center_r, int center_c, Vector2i[]? hl_rc_list, bool blink_range) =>
        _highlight.Show(center_r, center_c, hl_rc_list ?? [new Vector2i(center_r, center_c)], blink_range);

    public void ShowHighLightRange(int center_r, int center_c, int range) =>
        ShowHighLight(center_r, center_c, HexNeighbors.GetRangeRC(center_r, center_c, range, 0), true);

    /// <param name="hl_rc_table">RC indices; null for the center cell only.</param>
    public void ShowHighLightLuaTable(int center_r, int center_c, int[]? hl_rc_table) =>
        ShowHighLight(center_r, center_c, hl_rc_table?.ToCells(), false);

    public void ClearHighLight() => _highlight.Hide();

    /// <summary>Sets the color of the next highlight.</summary>
    public void SetHighLightColor(Color c) => _highlight.FillColor = _highlight.EdgeColor = c;

    public void SetHighLightDefaultColor() => SetHighLightColor(defaultHighLightColor);

    /// <summary>Shows the highlight for resources, which is independent of <see cref="ShowHighLight"/>.</summary>
    /// <param name="hl_rc_list">The first <paramref name="array_cnt"/> elements are used. Null for the center cell only.</param>
    public void ShowResHighLight(int center_r, int center_c, Vector2i[]? hl_rc_list, int array_cnt, bool blink_range) =>
        _resourceHighlight.Show(
            center_r, center_c, hl_rc_list == null ? [new Vector2i(center_r, center_c)] : hl_rc_list.AsSpan(0, array_cnt), blink_range);

    /// <summary>Highlights the cells that a view of about w × h cells around the center would show.</summary>
    public void ShowResHightLightViewable(int center_r, int center_c, int w, int h)
    {
        var cells = HexNeighbors.GetViewableCamera(center_r, center_c, w, h, out var count);
        ShowResHighLight(center_r, center_c, cells, count, true);
    }

    public static void ShowResHighLightRange(int center_r, int center_c, int range)
    {
        var cells = HexNeighbors.GetRangeRC(center_r, center_c, range, 0);
        instance.ShowResHighLight(center_r, center_c, cells, cells.Length, true);
    }

    public void ClearResHighLight() => _resourceHighlight.Hide();

    /// <summary>Outlines an area of effect.</summary>
    /// <param name="center_rc">The RC index of the center, which identifies the area in later calls.</param>
    /// <param name="level">1 to 4. Determines the color of friends' areas.</param>
    /// <param name="relation">A value of <see cref="BUFF_RELATION"/>.</param>
    public void AddBuff(int center_rc, Vector2i[] buff_rc_list, byte level, byte relation) =>
        _buffs.Add(center_rc, buff_rc_list, level, relation);

    public void UpdateBuff(int center_rc, byte level, byte relation) => _buffs.Update(center_rc, level, relation);

    public void RemoveBuff(int center_rc) => _buffs.Remove(center_rc);

    /// <summary>Hides all areas of effect until one is added, updated or removed.</summary>
    public void ClearBuff() => _buffs.Hide();

    /// <summary>Does nothing, since the color depends on the level.</summary>
    public void SetBuffColor(Color c)
    {
    }

    /// <summary>Does nothing, like <see cref="SetBuffColor"/>.</summary>
    public void SetBuffDefaultColor()
    {
    }
}
