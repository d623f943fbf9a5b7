/// <summary>Pool of march lines of one type.</summary>
/// <param name="rootName">The name of the object that holds idle lines.</param>
internal sealed class LinePool<TLine>(string rootName) where TLine : MarchLineBase, new()
{
    private const int MaxIdleLines = 20;

    private readonly Queue<TLine> _idleLines = [];
    private SceneObject? _root;

    public TLine Take(SceneObject parent)
    {
        while (_idleLines.TryDequeue(out var pooled))
        {
            // The scene may have destroyed the line.
            if (pooled == null)
                continue;

            // A script may have changed the line for the previous march.
            pooled.Reset();
            pooled.Transform.SetParent(parent.Transform, false);
            pooled.SceneObject.SetActive(true);
            return pooled;
        }

        var line = new SceneObject("line").AddComponent<TLine>();
        line.Transform.SetParent(parent.Transform, false);
        line.Init();
        return line;
    }

    public void Return(TLine? line)
    {
        if (line == null)
            return;

        if (_idleLines.Count >= MaxIdleLines)
        {
            DestroyLine(line);
            return;
        }

        if (_root == null)
        {
            _root = new SceneObject(rootName);
            _root.SetActive(false);
        }

        line.Transform.SetParent(_root.Transform, false);
        _idleLines.Enqueue(line);
    }

    public void Clear()
    {
        while (_idleLines.TryDequeue(out var line))
            DestroyLine(line);
    }

    public static void DestroyLine(TLine? line)
    {
        if (line == null)
            return;

        // Destroy takes effect at the end of the frame. Until then, an active line could still update and remove the march's next line.
        line.SceneObject.SetActive(false);
        line.SceneObject.Destroy();
    }
}
