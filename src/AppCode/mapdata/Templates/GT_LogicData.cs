namespace GameEngine.SceneNS;

/// <summary>
/// What the cells around a template's centre are for. They are steps from <see cref="city_show_rc"/>. The game's files keep only
/// the range, so all this is for the editor.
/// </summary>
public sealed partial class GT_LogicData
{
    public const int NoRole = -1;
    public const int NoLogic = 0;
    public const int Centre = 10;
    public const int CentreWalk = 11;
    public const int HoldPoint = 100;
    public const int NextToHoldPoint = 101;

    /// <summary>Cells at this distance and beyond get no role.</summary>
    public int editor_range;

    /// <summary>From 200 on, templates are cities and have gates.</summary>
    public int template_id;

    /// <summary>The cell that the template stands on while it is edited.</summary>
    public Vector2i city_show_rc;

    /// <summary>Where the template's name stands.</summary>
    public Vector3 centre_show_offset;

    public HashSet<Vector2i> nologic_set = [];
    public HashSet<Vector2i> holdpt_set = [];
    public HashSet<Vector2i> centre_logic_set = [];
    public HashSet<Vector2i> centre_walk_set = [];

    /// <summary>The gates; gate n has the role n, counted from 1.</summary>
    public int door_cnt;
    public List<GT_LogicData_Sub> door_sub_list = [];

    internal IEnumerable<GT_LogicData_Sub> Gates => door_sub_list.Take(door_cnt);

    /// <summary>The cells of the map that belong to gates, gate by gate.</summary>
    internal IEnumerable<Vector2i> GateCells => Gates.SelectMany(gate => gate.CellsAround(city_show_rc));

    /// <summary>The cells with a role; none when they have no set.</summary>
    public HashSet<Vector2i>? GetLogicSet(int logic_type) => logic_type switch
    {
        NoLogic => nologic_set,
        Centre => centre_logic_set,
        CentreWalk => centre_walk_set,
        HoldPoint => holdpt_set,
        > 0 when logic_type <= Math.Min(door_cnt, door_sub_list.Count) => door_sub_list[logic_type - 1].bound_set,
        _ => null,
    };

    /// <param name="rc">A cell of the map.</param>
    public int GetLogicType(Vector2i rc)
    {
        var offset = HexCoordinates.HexSub(rc, city_show_rc);
        if (nologic_set.Contains(offset))
            return NoLogic;
        if (holdpt_set.Contains(offset))
            return HoldPoint;
        if (holdpt_set.Count > 0 && NeighboursOf(rc).Any(near => holdpt_set.Contains(HexCoordinates.HexSub(near, city_show_rc))))
            return NextToHoldPoint;
        if (centre_logic_set.Contains(offset))
            return Centre;
        if (centre_walk_set.Contains(offset))
            return CentreWalk;

        var gate = door_sub_list.FindIndex(gate => gate.bound_set.Contains(offset));
        return gate < 0 || gate >= door_cnt ? NoRole : gate + 1;
    }

    /// <summary>
    /// Gives a cell a role in place of its old one. False when a hold point is in the way, or when it would stand beside other
    /// roles.
    /// </summary>
    /// <param name="rc">A cell of the map.</param>
    public bool AddLogicRC(int logic_type, Vector2i rc)
    {
        if (HexCoordinates.HexDistance(rc.x, rc.y, city_show_rc.x, city_show_rc.y) >= editor_range)
            return true;

        var old = GetLogicType(rc);
        if (old == logic_type)
            return true;
        if (old >= HoldPoint)
            return false;

        var offset = HexCoordinates.HexSub(rc, city_show_rc);
        if (logic_type == HoldPoint)
        {
            if (NeighboursOf(rc).Any(near => GetLogicType(near) != NoRole))
                return false;
        }
        else
        {
            GetLogicSet(old)?.Remove(offset);
        }

        GetLogicSet(logic_type)?.Add(offset);
        return true;
    }

    /// <param name="rc">A cell of the map.</param>
    public void RemoveLogicRC(int logic_type, Vector2i rc) => GetLogicSet(logic_type)?.Remove(HexCoordinates.HexSub(rc, city_show_rc));

    /// <summary>Makes all gates anew when their number has changed.</summary>
    public void DoorCntChange()
    {
        if (door_sub_list.Count != door_cnt)
            door_sub_list = [.. Enumerable.Range(0, Math.Max(0, door_cnt)).Select(static _ => new GT_LogicData_Sub())];
    }

    private static Vector2i[] NeighboursOf(Vector2i rc) => HexNeighbors.GetDistRCEditor(rc.x, rc.y, 1, out _);
}
