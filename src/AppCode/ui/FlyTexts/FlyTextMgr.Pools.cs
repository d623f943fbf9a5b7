// Pools of the objects that make up floating texts.
public sealed partial class FlyTextMgr
{
    private const int FirstFontSize = 20;

    private readonly Queue<SceneObject> _idleImages = [];
    private readonly Queue<SceneObject> _idleTexts = [];
    private readonly Queue<SceneObject> _idleEffects = [];

    public SceneObject GetText() => Take(_idleTexts) is SceneObject idle ? idle : MakeText();

    public SceneObject GetImage()
    {
        if (Take(_idleImages) is SceneObject idle)
            return idle;

        var go = new SceneObject("Image");
        go.AddComponent<UIRect>();
        go.AddComponent<Image>().RaycastTarget = false;
        return go;
    }

    public SceneObject GetEffectNode() => Take(_idleEffects) is SceneObject idle ? idle : new SceneObject("EffectNode");

    public void RecycleText(SceneObject? go) => Park(go, _idleTexts);

    public void RecycleImage(SceneObject? go) => Park(go, _idleImages);

    public void RecycleEffectNode(SceneObject? go) => Park(go, _idleEffects);

    public void RecycleFlyTextObj(SceneObject? go, string track_type)
    {
        if (go == null)
            return;

        if (editorFlag)
            go.Destroy();
        else if (_idleCopies.TryGetValue(track_type, out var queue))
            Park(go, queue);
    }

    /// <summary>Returns an idle object that still exists, or null.</summary>
    private static SceneObject? Take(Queue<SceneObject> queue)
    {
        while (queue.TryDequeue(out var idle))
        {
            if (idle != null)
                return idle;
        }

        return null;
    }

    private void Park(SceneObject? go, Queue<SceneObject> queue)
    {
        if (go == null)
            return;

        go.Transform.SetParent(_parking, keepWorldPlace: false);
        go.Transform.LocalPosition = Vector3.Zero;
        queue.Enqueue(go);
    }

    private SceneObject MakeText()
    {
        var go = new SceneObject("Text");
        go.AddComponent<UIRect>();
        var text = go.AddComponent<Text>();
        text.HorizontalOverflow = HorizontalOverflow.Wrap;
        text.FontStyle = FontStyle.Italic;
        text.Color = new Color(1, 0, 0);
        text.Font = _font;
        text.FontSize = FirstFontSize;
        text.Alignment = TextAlignment.MiddleCenter;
        text.RaycastTarget = false;
        go.AddComponent<TextGradient>().Enabled = false;
        go.AddComponent<Outline>().EffectColor = Color.Black;
        return go;
    }
}
