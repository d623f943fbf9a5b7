namespace Platform;

/// <summary>A scene that is being loaded. Coroutines can wait for it.</summary>
public sealed class SceneLoad : IWaitable
{
    internal SceneLoad(ISceneSource source, string name, bool isAdditive)
    {
        Source = source;
        Name = name;
        IsAdditive = isAdditive;
    }

    public string Name { get; }

    public bool IsDone { get; private set; }

    /// <summary>0 while the scene is loading, then 1.</summary>
    public float Progress => IsDone ? 1 : 0;

    /// <summary>Null while loading, or if loading failed.</summary>
    public Scene? Scene { get; private set; }

    internal ISceneSource Source { get; }

    internal bool IsAdditive { get; }

    internal void Finish(Scene? scene)
    {
        Scene = scene;
        IsDone = true;
    }
}
