/// <summary>Keeps the objects of lines that are gone for those that come.</summary>
/// <param name="rootName">The object below which they sleep.</param>
internal sealed class LinePool<TLine>(string rootName) where TLine : MarchLineBase, new()
{
    private const int Most = 20;

    private readonly Queue<TLine> _lines = [];
    private SceneObject? _root;

    public TLine Take(SceneObject parent)
    {
        while (_lines.TryDequeue(out var kept))
        {
            // The scene may have taken it away.
            if (kept == null)
                continue;

            // A script may have changed the width for the previous march.
            if (kept.lineRender != null)
                kept.lineRender.StartWidth = kept.lineRender.EndWidth = MarchPathLineHelper.Width;
            kept.Transform.SetParent(parent.Transform, false);
            kept.SceneObject.SetActive(true);
            return kept;
        }

        var line = new SceneObject("line").AddComponent<TLine>();
        line.Transform.SetParent(parent.Transform, false);
        line.Init();
        return line;
    }

    public void Put(TLine? line)
    {
        if (line == null)
            return;

        if (_lines.Count >= Most)
        {
            End(line);
            return;
        }

        if (_root == null)
        {
            _root = new SceneObject(rootName);
            _root.SetActive(false);
        }

        line.Transform.SetParent(_root.Transform, false);
        _lines.Enqueue(line);
    }

    public void Clear()
    {
        while (_lines.TryDequeue(out var line))
            End(line);
    }

    public static void End(TLine? line)
    {
        if (line == null)
            return;

        // It lives to the end of the frame, and a last step would take its march's next line away.
        line.SceneObject.SetActive(false);
        line.SceneObject.Destroy();
    }
}
