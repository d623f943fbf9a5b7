using GameEngine.ResNS;

namespace GameEngine.SceneNS;

// Functions for scripts to set the owners and visibility of cells, and how overlays are drawn.
public sealed partial class HexShowHelper
{
    // Types of cells: not set, land with one color, land with a second color over it, the same two types with a building, and water.
    internal const byte GRID_TYPE_NONE = 0;
    internal const byte GRID_TYPE_SINGLE = 1;
    internal const byte GRID_TYPE_MULTI = 2;
    internal const byte GRID_TYPE_BUILD_SINGLE = 3;
    internal const byte GRID_TYPE_BUILD_MULTI = 4;
    internal const byte GRID_TYPE_WATER = 5;

    /// <summary>Render queues of the territory's materials: on top of everything, or on the ground below the objects.</summary>
    private const int TopQueue = 3500;
    private const int FillQueue = 1860;
    private const int BorderQueue = 1861;

    private const int DefaultDetail = 300;

    /// <summary>The key for cells with buildings in the table of areas.</summary>
    private const int BuiltAreaKey = 99;

    /// <summary>Shaders for fills and borders. With a maximum detail of 0 they ignore the depth buffer.</summary>
    private static readonly string[] s_territoryShaders = ["GridMap/grid_map_hex", "GridMap/grid_map_border"];

    private static readonly Color s_resFillColor = new(1, 1, 0.86f, 0.1f);
    private static readonly Color s_resEdgeColor = new(1, 1, 0.86f, 0.3f);

    /// <summary>The switches, indexed by <see cref="HexShowLuaControlCase"/>.</summary>
    public static int[] hex_show_lua_control_int_ary { get; set; } = new int[128];

    public static Color defaultHighLightColor { get; set; } = new(1, 1, 0.86f, 0.1f);

    public static Color defaultBuffColor { get; set; } = new(1, 1, 0.86f, 0.8f);

    /// <summary>The pending argument of <see cref="SetShowTop"/>, which is applied once the materials are loaded.</summary>
    private bool? _pendingShowTop;

    /// <summary>Whether the territory has the editor's colors.</summary>
    public bool EDITOR_USE
    {
        get => _territory.IsEditor;
        set => _territory.IsEditor = value;
    }

    public static int GetHexShowLuaControlIntAry(int index) => hex_show_lua_control_int_ary[index];

    public static void SetHexShowLuaControlIntAry(int index, int value) => hex_show_lua_control_int_ary[index] = value;

    /// <param name="define_name">"hex_border_color", "hex_color", "hex_hold_color" or "hex_sub_color"; other names are ignored.</param>
    public static void SetHexShowColorDefine(string? define_name, int color_type, float r, float g, float b, float a) =>
        TerritoryColors.FindByName(define_name)?.SetColor(color_type, new Vector4(r, g, b, a));

    /// <summary>Shows or hides the owners' colors and borders.</summary>
    public void SetVisible(bool is_visible)
    {
        _territory.IsShown = is_visible;
        if (is_visible)
            RedrawTerritory(HexShowLuaControlCase.SetVisible);
    }

    /// <summary>Draws the territory on top of everything, or on the ground.</summary>
    public void SetShowTop(bool top_state)
    {
        _pendingShowTop = _territory.IsReady ? null : top_state;
        if (!_territory.IsReady)
            return;

        _territory.SetQueues(top_state ? TopQueue : FillQueue, top_state ? TopQueue : BorderQueue);
        foreach (var name in s_territoryShaders)
        {
            var shader = ShaderMgr.instance.FindShader(name);
            if (shader != null && shader.Name == name)
                shader.MaximumDetail = top_state ? 0 : DefaultDetail;
        }
    }

    public void PushOneHexInfo(int r, int c, byte grid_type, byte main_color_type, byte sub_color_type)
    {
        _territory.SetInfo(r, c, new HEX_RC_INFO(grid_type, main_color_type, sub_color_type));
        _sight.Invalidate();
    }

    public void ClearHexInfo()
    {
        _territory.ClearInfo();
        _sight.Invalidate();
    }

    [LuaVisible(false)]
    public HEX_RC_INFO GetHexInfo(int r, int c) => _territory.GetInfo(r, c);

    [LuaVisible(false)]
    public HEX_RC_INFO GetHexInfo(int rc_index)
    {
        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        return _territory.GetInfo(row, col);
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
    /// Sets the owners of all cells in a range of rows and columns, and redraws them. If a table is invalid, throws before changing
    /// anything.
    /// </summary>
    /// <param name="hex_table">
    /// A table for each owner, with the blocks ("big_rcs") and cells ("rcs") they own. Cells without an owner get color 1, the first owner
    /// gets color 2.
    /// </param>
    /// <param name="area_rcs_table">Cells by the color to draw over the owner's; 99 marks cells with buildings.</param>
    public void PushArrayHexInfo(
        int min_r, int min_c, int max_r, int max_c,
        ILuaTable[]? hex_table, Dictionary<int, int[]>? area_rcs_table)
    {
        var land = hex_table == null ? null : new OwnedLand(hex_table, area_rcs_table);
        ClearHexInfo();
        var window = CellWindow.Create(min_r, min_c, max_r, max_c);
        for (var row = window.StartRow; land != null && row < window.EndRow; row++)
        {
            for (var col = window.StartCol; col < window.EndCol; col++)
            {
                var area = land.AreaAt(row, col);
                var owner = (byte)(land.OwnerAt(row, col) + 1);
                PushOneHexInfo(row, col, area == BuiltAreaKey ? GRID_TYPE_BUILD_MULTI : GRID_TYPE_MULTI, owner, area == BuiltAreaKey ? (byte)1 : area);
            }
        }

        UpdateRender(min_r, min_c, max_r, max_c, force: true);
    }

    /// <summary>Sets the opacity of the territory from 0 to 1, which interpolates between the two alpha factors of each color.</summary>
    public void SetFixValue(float fix_value)
    {
        _territory.Opacity = fix_value;
        ForceRefrash();
    }

    /// <summary>Sets which of the two types of water count as linked and are therefore drawn in blue.</summary>
    public void SetHexShowWaterLink(bool water_11_link, bool water_12_link)
    {
        _territory.WaterLinks = (water_11_link, water_12_link);
        ForceRefrash();
    }

    public void PushOneSightInfo(int r, int c, bool has_sight) => _sight.SetSeen(r, c, has_sight);

    /// <summary>Shows the cells within a range as visible, instead of those that the player sees.</summary>
    public void SetCustomSight(int r, int c, int range) => SetCustomSight(r, c, HexNeighbors.GetRangeRC(r, c, range, 0));

    public void SetCustomSight(int r, int c, Vector2i[] rc_list)
    {
        _sight.SetCustomCells(rc_list);
        DrawSight(_window);
    }

    public void ClearCustomSight()
    {
        _sight.ClearCustomCells();
        DrawSight(_window);
    }

    public void SetSightVisible(bool is_visible)
    {
        if (is_visible == _sight.IsShown)
            return;

        _sight.IsShown = is_visible;
        DrawSight(_window);
    }

    public void PushOneFogInfo(int r, int c, bool has_fog) => _fog.SetFog(r, c, has_fog);

    public void SetFogVisible(bool is_visible)
    {
        _fog.IsShown = is_visible;
        DrawFog();
    }

    private static bool IsOn(HexShowLuaControlCase control) => hex_show_lua_control_int_ary[(int)control] > 0;
}
