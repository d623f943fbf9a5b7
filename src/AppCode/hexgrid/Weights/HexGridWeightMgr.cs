namespace GameEngine.SceneNS;

/// <summary>
/// What it costs each faction to walk over a cell, by the map items on it and by the armies that stand there or are about
/// to come. Main thread only.
/// </summary>
[LuaVisible]
public sealed partial class HexGridWeightMgr
{
    /// <summary>The weight of a cell where nothing weighs more.</summary>
    public const int SPACE_WEIGHT = 50;

    /// <summary>From this weight on a cell is closed.</summary>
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

    /// <summary>Whether a cell is open, leaving out armies that are about to enter it.</summary>
    public static bool GetCanWalkWithoutPredetermine(int rc_index, double faction_id) =>
        HexPathFinder.GetCanWalk(rc_index) && GetHexGridWeight(rc_index, faction_id) < CANT_WALK_WEIGHT;

    public void ClearAllHexGridWeight()
    {
        ClearAllStaticGridWeight();
        ClearAllDynamicGridWeight();
    }
}
