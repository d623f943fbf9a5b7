namespace GameEngine.SceneNS;

/// <summary>The fog of war.</summary>
[LuaVisible]
public sealed class FOWManager
{
    public static FOWManager instance { get; } = new();

    public bool enable_fow { get; set; }

    public Revealer CreateRevealer() => new();

    public void DeleteRevealer(Revealer revealer)
    {
    }

    public bool IsVisible(Vector3 pos) => true;
}
