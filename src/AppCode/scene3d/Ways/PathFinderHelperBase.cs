using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Answers where one can walk. Places are those of the scene.</summary>
public abstract class PathFinderHelperBase
{
    /// <summary>The kinds of ground for those who walk, who fly, and who are safe, one bit each.</summary>
    public int GroundAreaMask = 1 << AreaType.Area_Safe_A | 1 << AreaType.Area_Walkable_A;
    public int FlyAreaMask = 1 << AreaType.Area_Safe_A | 1 << AreaType.Area_Walkable_A | 1 << AreaType.Area_Flyable_A;
    public int SafeAreaMask = 1 << AreaType.Area_Safe_A;

    /// <summary>The places where the way turns, without its start; none when there is no way.</summary>
    public abstract List<Vector3>? CalculatePath(Vector3 begin, Vector3 end);

    public abstract bool GetNearestPos(Vector3 point, out Vector3 result, int area_mask, float max_distance);

    public virtual bool IsWalkable(Vector3 point, float tolerance) => true;

    public virtual bool IsSafetyArea(Vector3 point, float tolerance) => false;
}
