namespace GameEngine.SceneNS;

/// <summary>Draws the cells' owners, borders, sight and highlights over the ground. It draws nothing yet.</summary>
[LuaVisible]
public sealed class HexShowHelper
{
    public static HexShowHelper instance { get; } = new();

    /// <summary>Hangs the overlays under an object of the scene.</summary>
    public void Attach(Transform parent)
    {
    }

    /// <summary>Shows a window of cells; the ends are exclusive.</summary>
    public void UpdateRender(int min_r, int min_c, int max_r, int max_c, bool force)
    {
    }

    /// <summary>Draws everything anew in the next frame.</summary>
    public void ForceRefrash()
    {
    }

    /// <summary>Forgets the cells of the old map.</summary>
    public void Release()
    {
    }

    public void Destroy()
    {
    }
}
