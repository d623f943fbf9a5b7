using GameEngine;
using GameEngine.Utils;

/// <summary>Pools the objects of floating texts, and converts their world positions to positions on the screen.</summary>
[LuaVisible]
public sealed class FlyTextMgr
{
    private const string RootPath = "UIRoot/Canvas/FLY";
    private const string IdleRootName = "FLyNumNode";

    /// <summary>Applies to all templates together, not to each one.</summary>
    private const int MaxTemplateCopies = 150;

    /// <summary>If more copies than this exist, the last <see cref="ReservedCopies"/> idle ones are reserved for important texts.</summary>
    private const int ReserveThreshold = 130;
    private const int ReservedCopies = 20;
    private const int DefaultFontSize = 20;

    private static readonly SessionSingleton<FlyTextMgr> s_instance = new(static () => new FlyTextMgr());

    /// <summary>Whether to create a new copy for each text, without pools and limits. Not used by the game.</summary>
    public bool editorFlag;

    public Camera? worldCamera;
    public Camera? uiCamera;

    private readonly Dictionary<string, Queue<SceneObject>> _idleCopiesByTrack = [];
    private readonly Dictionary<string, SceneObject> _templatesByTrack = [];
    private Transform? _root;
    private Transform? _idleRoot;
    private Font? _font;

    private int _templateCopyCount;

    private Camera? _textureCamera;
    private UIRect? _textureRect;
    private readonly Queue<SceneObject> _idleImages = [];
    private readonly Queue<SceneObject> _idleTexts = [];
    private readonly Queue<SceneObject> _idleEffectNodes = [];

    public static FlyTextMgr Instance => s_instance.Value;

    /// <summary>Finds the parent of the floating texts in the current scene.</summary>
    public void InitRoot()
    {
        _root = SceneObject.Find(RootPath)!.Transform;
        if (SceneObject.Find(IdleRootName) is SceneObject idleRoot)
        {
            _idleRoot = idleRoot.Transform;
            return;
        }

        // An enabled canvas without a parent would be resized to the window, and the parked texts would be visible.
        var go = new SceneObject(IdleRootName);
        go.AddComponent<UIRect>();
        go.AddComponent<Canvas>().Enabled = false;
        _idleRoot = go.Transform;
        _idleRoot.LocalPosition = new Vector3(-1000);
    }

    /// <summary>Sets the font of new texts.</summary>
    public void InitFont(Font? font) => _font = font;

    /// <summary>Sets the camera for texts that float over objects in a render texture.</summary>
    /// <param name="rt_node">The UI element that shows the texture.</param>
    public void SetRTCamera(Camera? rt_camera, SceneObject? rt_node) =>
        (_textureCamera, _textureRect) = (rt_camera, rt_node == null ? null : rt_node.Transform as UIRect);

    /// <summary>Returns the template for a type of floating text, or null if the type is unknown.</summary>
    public SceneObject? GetTrackTemplate(string name)
    {
        if (!editorFlag && _templatesByTrack.TryGetValue(name, out var cached) && cached != null)
            return cached;
        if (_root == null || _root.Find(name) is not Transform found)
            return null;

        if (!editorFlag)
        {
            _templatesByTrack[name] = found.SceneObject;
            _idleCopiesByTrack.TryAdd(name, []);
        }

        return found.SceneObject;
    }

    /// <summary>Returns an idle or new copy of a template. Null if the pool is exhausted or the type is unknown.</summary>
    /// <param name="pri">1 for important texts, which are shown even when the pool is nearly exhausted.</param>
    public SceneObject? GetFlyTextObj(string track_type, int pri)
    {
        if (!editorFlag && _idleCopiesByTrack.TryGetValue(track_type, out var idle) && idle.Count > 0)
        {
            var isNearlyExhausted = idle.Count < ReservedCopies && _templateCopyCount > ReserveThreshold;
            if (isNearlyExhausted && pri != 1)
                return null;

            var next = idle.Dequeue();
            if (next != null)
                return next;
            if (isNearlyExhausted)
                GameConsole.Error("TextObj is null 1");
        }

        if (!editorFlag && _templateCopyCount > MaxTemplateCopies)
            return null;

        if (GetTrackTemplate(track_type) is not SceneObject template)
        {
            GameLogger.Error("no template " + track_type);
            return null;
        }

        var clone = template.Instantiate(parent: _root);
        clone.SetActive(true);
        _templateCopyCount++;
        return clone;
    }

    /// <summary>Creates a floating text that shows a string, a sprite or both.</summary>
    /// <param name="pri">1 for important texts, which are shown even when the pool is nearly exhausted.</param>
    /// <param name="use_by_rt">Whether the text floats over the texture set by <see cref="SetRTCamera"/>.</param>
    public FlyText Fly(string? text, string? sprite_name, string track_type, int pri, bool use_by_rt)
    {
        var flyText = new FlyText(use_by_rt ? _textureRect : _root, track_type, pri, use_by_rt);
        if (!string.IsNullOrEmpty(sprite_name))
            flyText.GetImage(sprite_name);
        if (!string.IsNullOrEmpty(text))
            flyText.GetText(text);
        return flyText;
    }

    /// <summary>Does nothing; kept for the scripts.</summary>
    public void InitSprite(object? icon, object? atlas)
    {
    }

    /// <summary>Clears all pools. The objects themselves are destroyed with their scene.</summary>
    public void Destroy()
    {
        _idleImages.Clear();
        _idleTexts.Clear();
        _idleEffectNodes.Clear();
        _idleCopiesByTrack.Clear();
        _templatesByTrack.Clear();
        _templateCopyCount = 0;
    }

    public SceneObject GetText() => TakeIdleObject(_idleTexts) is SceneObject idle ? idle : CreateTextObject();

    public SceneObject GetImage()
    {
        if (TakeIdleObject(_idleImages) is SceneObject idle)
            return idle;

        var go = new SceneObject("Image");
        go.AddComponent<UIRect>();
        go.AddComponent<Image>().RaycastTarget = false;
        return go;
    }

    public SceneObject GetEffectNode() => TakeIdleObject(_idleEffectNodes) is SceneObject idle ? idle : new SceneObject("EffectNode");

    public void RecycleText(SceneObject? go) => Recycle(go, _idleTexts);

    public void RecycleImage(SceneObject? go) => Recycle(go, _idleImages);

    public void RecycleEffectNode(SceneObject? go) => Recycle(go, _idleEffectNodes);

    public void RecycleFlyTextObj(SceneObject? go, string track_type)
    {
        if (go == null)
            return;

        if (editorFlag)
            go.Destroy();
        else if (_idleCopiesByTrack.TryGetValue(track_type, out var queue))
            Recycle(go, queue);
    }

    /// <summary>Converts a world position to the local space of the text's parent. Without a camera, returns the origin.</summary>
    internal Vector2 WorldPosToUI(Vector3 start_pos, bool use_by_rt)
    {
        if (use_by_rt)
        {
            if (_textureCamera == null || _textureRect == null)
                return Vector2.Zero;

            var view = _textureCamera.WorldToViewportPoint(start_pos);
            return _textureRect.Rect.Position + new Vector2(view.X, view.Y) * _textureRect.Rect.Size;
        }

        if (worldCamera == null || _root is not UIRect root)
            return Vector2.Zero;

        var pixel = worldCamera.WorldToScreenPoint(start_pos);
        ScreenSpace.TryGetLocalPoint(root, new Vector2(pixel.X, pixel.Y), uiCamera, out var point);
        return point;
    }

    /// <summary>Returns an idle object that still exists, or null.</summary>
    private static SceneObject? TakeIdleObject(Queue<SceneObject> queue)
    {
        while (queue.TryDequeue(out var idle))
        {
            if (idle != null)
                return idle;
        }

        return null;
    }

    private void Recycle(SceneObject? go, Queue<SceneObject> queue)
    {
        if (go == null)
            return;

        go.Transform.SetParent(_idleRoot, keepWorldPosition: false);
        go.Transform.LocalPosition = Vector3.Zero;
        queue.Enqueue(go);
    }

    private SceneObject CreateTextObject()
    {
        var go = new SceneObject("Text");
        go.AddComponent<UIRect>();
        var text = go.AddComponent<Text>();
        text.HorizontalOverflow = HorizontalOverflow.Wrap;
        text.FontStyle = FontStyle.Italic;
        text.Color = new Color(1, 0, 0);
        text.Font = _font;
        text.FontSize = DefaultFontSize;
        text.Alignment = TextAlignment.MiddleCenter;
        text.RaycastTarget = false;
        go.AddComponent<TextGradient>().Enabled = false;
        go.AddComponent<Outline>().EffectColor = Color.Black;
        return go;
    }
}
