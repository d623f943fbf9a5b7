using GameEngine.SceneNS;

/// <summary>Leads movers along their ways.</summary>
[LuaVisible]
public sealed class PathFinderMgr
{
    public static PathFinderMgr Instance { get; } = new();

    public void Init(PathFinderHelperBase? helper)
    {
    }

    public void InitWithScene(BaseScene3D scene) => Init(scene.pathFinder);

    public void InitWithCheckPoint(int checkpoint_id)
    {
    }

    public void Dispose()
    {
    }

    public int CalculatePathVector3(Vector3 begin, Vector3 end, int uid, out Vector3 next, out int count)
    {
        (next, count) = (end, 1);
        return 1;
    }

    public int CalculatePath(
        float begin_x, float begin_y, float end_x, float end_y, int uid, out Vector2 next, out int count)
    {
        (next, count) = (new Vector2(end_x, end_y), 1);
        return 1;
    }

    public int CalculatePathWithSecondEnd(
        float begin_x, float begin_y, float end_x, float end_y, int uid, out Vector2 next, float second_end_x,
        float second_end_y)
    {
        next = new Vector2(end_x, end_y);
        return 1;
    }

    public List<Vector3>? GetPath(int uid) => null;

    public void RemovePath(int uid)
    {
    }

    public void RemoveServerPath(int uid)
    {
    }

    public void SetServerPath(int uid, Vector2[] path)
    {
    }

    public bool GetNearestPos(float x, float y, out Vector2 pos)
    {
        pos = Vector2.Zero;
        return false;
    }

    public bool IsWalkable(float x, float y) => true;

    public static WayObstacle CreateBlock(SceneObject obj, float radius) => obj.AddComponent<WayObstacle>();

    public static WayObstacle CreateRectBlock(SceneObject obj, float x, float y) => obj.AddComponent<WayObstacle>();
}
