namespace GameEngine.SceneNS;

/// <summary>
/// Stores how costly each cell is for each faction. The weights come from the map items and armies on the cell, and from armies that are
/// about to enter it. Main thread only.
/// </summary>
[LuaVisible]
public sealed partial class HexGridWeightMgr
{
    /// <summary>The weight of a cell without items and armies.</summary>
    public const int SPACE_WEIGHT = 50;

    /// <summary>The minimum weight of cells that can't be entered.</summary>
    public const int CANT_WALK_WEIGHT = 1000;

    private static HexGridWeightMgr? s_instance;

    private HexGridWeightMgr()
    {
    }

    public static HexGridWeightMgr instance => s_instance ??= new HexGridWeightMgr();

    public static int GetHexGridWeight(int rc_index, double faction_id)
    {
        var weight = GetHexGridStaticWeight(rc_index, faction_id);
        return weight < CANT_WALK_WEIGHT ? Math.Max(weight, GetHexGridDynamicWeight(rc_index, faction_id)) : weight;
    }

    public static bool GetCanWalk(int rc_index, double faction_id) =>
        GetCanWalkWithoutPredetermine(rc_index, faction_id) && GetHexGridPredetermineCanWalk(rc_index, faction_id);

    /// <summary>Whether a cell can be entered. Armies that are about to enter it are ignored.</summary>
    public static bool GetCanWalkWithoutPredetermine(int rc_index, double faction_id) =>
        HexPathFinder.GetCanWalk(rc_index) && GetHexGridWeight(rc_index, faction_id) < CANT_WALK_WEIGHT;

    public void ClearAllHexGridWeight()
    {
        ClearAllStaticGridWeight();
        ClearAllDynamicGridWeight();
    }
}
