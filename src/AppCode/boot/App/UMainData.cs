namespace GameEngine.Main;

/// <summary>Holds the game's root object, which survives scene changes.</summary>
public static class UMainData
{
    public static SceneObject? keepme
    {
        get;
        set
        {
            field = value;
            keepme_tr = value != null ? value.Transform : null;
        }
    }

    public static Transform? keepme_tr { get; private set; }
}
