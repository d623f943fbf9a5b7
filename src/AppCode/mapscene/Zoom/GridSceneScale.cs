namespace GameEngine.SceneNS;

/// <summary>Zooms from the map into a city. There is no zoom yet.</summary>
public sealed class GridSceneScale
{
    /// <summary>Told to listeners when the map's objects give way to the city's, and back.</summary>
    public const string ModelChangeEvent = "GridSceneScaleModelChange";

    public static GridSceneScale instance { get; } = new();

    /// <summary>How far the look point may go from the zoomed cell.</summary>
    public float BATTLE_AREA_SIZE => 70;

    /// <summary>Whether the zoom has ended in the city.</summary>
    public bool IsInScale() => false;

    /// <summary>Whether the city's objects are shown in place of the map's.</summary>
    public bool GetIsInScaleModel() => false;

    public Vector3 GetCenterWorldPos() => Vector3.Zero;

    public void InitBindNode(Transform parent_node, bool editor_use)
    {
    }

    public void SetSeason(int season_id)
    {
    }

    public void Destroy()
    {
    }

    public void ReleaseBindNode()
    {
    }
}
