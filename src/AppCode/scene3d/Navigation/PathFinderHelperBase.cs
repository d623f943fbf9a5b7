using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Finds paths and walkable positions, in scene coordinates.</summary>
public abstract class PathFinderHelperBase
{
    // Bit masks of area types.
    public int GroundAreaMask = 1 << AreaType.Area_Safe_A | 1 << AreaType.Area_Walkable_A;
    public int FlyAreaMask = 1 << AreaType.Area_Safe_A | 1 << AreaType.Area_Walkable_A | 1 << AreaType.Area_Flyable_A;
    public int SafeAreaMask = 1 << AreaType.Area_Safe_A;

    /// <summary>The waypoints of the path without its start, or null if there is no path.</summary>
    public abstract List<Vector3>? CalculatePath(Vector3 begin, Vector3 end);

    public abstract bool GetNearestPos(Vector3 point, out Vector3 result, int area_mask, float max_distance);

    public virtual bool IsWalkable(Vector3 point, float tolerance) => true;

    public virtual bool IsSafetyArea(Vector3 point, float tolerance) => false;
}
