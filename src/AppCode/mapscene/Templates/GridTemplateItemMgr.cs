namespace GameEngine.SceneNS;

/// <summary>Keeps the cities and buildings that are put together from templates. There are none yet.</summary>
[LuaVisible]
public sealed class GridTemplateItemMgr
{
    public static GridTemplateItemMgr instance { get; } = new();

    public void SetSeason(int season_id)
    {
    }

    public void Destroy()
    {
    }

    [LuaVisible(false)]
    public void ReleaseBindNode()
    {
    }
}
