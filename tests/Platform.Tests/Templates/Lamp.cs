namespace Platform.Tests.Templates;

public enum Mood
{
    Calm,
    Angry,
}

public struct Link
{
    public SceneObject? target;
    public int weight;
}

public sealed class Step
{
    public string text = "";
    public Transform? anchor;
    public List<int> numbers = [];
    public Step? before;
}

/// <summary>Not serialized by default, only in marked fields.</summary>
public sealed class Bell
{
    public string tone = "";

    public event Action? Rang;

    public void Ring() => Rang?.Invoke();
}

/// <summary>A component with serialized fields of all types.</summary>
public sealed class Lamp : Component
{
    public int count;
    public float power = 1;
    public Mood mood;
    public Color color = Color.White;
    public Vector3 direction;
    public Curve? curve;
    public SceneObject? owner;
    public Lamp? next;
    public Texture2D? texture;
    public Lamp?[] row = [];
    public List<Step> steps = [];
    public Link link;
    public EngineObject? any;
    public Bell? unmarked;

    [Saved]
    public Bell? marked;

    [Saved(false)]
    public int runs;

    [Saved]
    private string _secret = "";

    [Saved]
    public int Level { get; set; }

    [Saved]
    public Step Fixed { get; } = new();

    public string Secret
    {
        get => _secret;
        set => _secret = value;
    }

    /// <summary>The value of <see cref="count"/> in OnCreated.</summary>
    public int CountAtCreation { get; private set; } = -1;

    protected internal override void OnCreated() => CountAtCreation = count;
}
