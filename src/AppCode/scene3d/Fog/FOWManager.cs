namespace GameEngine.SceneNS;

/// <summary>The fog of war.</summary>
[LuaVisible]
public sealed class FOWManager
{
    public int worldSize = 256;
    public int textureSize = 128;
    public float updateFrequency = 0.1f;
    public float textureBlendTime = 0.5f;
    public int blurIterations = 2;
    public bool is_start;

    public static FOWManager instance { get; } = new();

    public bool enable_fow { get; set; }

    public float blendFactor => 0;

    public Texture2D? texture0 => null;

    public Texture2D? texture1 => null;

    public void BeginFOW()
    {
    }

    public void EndFOW()
    {
    }

    public void Destroy()
    {
    }

    public void Update()
    {
    }

    public Revealer CreateRevealer() => new();

    public void DeleteRevealer(Revealer revealer)
    {
    }

    public FOWRevealer? BindRevealer(SceneObject? obj) => null;

    public void UnbindRevealer(SceneObject? obj)
    {
    }

    public bool IsVisible(Vector3 pos) => true;

    public bool IsVisibleEx(float x, float z) => IsVisible(new Vector3(x, 0, z));

    public void Reset()
    {
    }
}
