/// <summary>A floating text with an optional image and effect. If the pool had no object left, all methods do nothing.</summary>
[LuaVisible]
public sealed class FlyText
{
    private const string Atlas = "Global_Fly";
    private const string PlaceholderSprite = "Image_zhandou_buff67";

    private readonly string _trackType;
    private readonly bool _isOverRenderTexture;
    private readonly List<FlyTrackTween> _tweens = [];

    private SceneObject? _root;
    private SceneObject? _image;
    private SceneObject? _text;
    private SceneObject? _prefix;
    private SceneObject? _effectNode;
    private Vector3 _worldPos;
    private Vector3 _uiOffset;
    private float _alpha = 1;

    /// <param name="pri">1 for important texts, which are shown even when the pool is nearly exhausted.</param>
    /// <param name="use_by_rt">Whether the parent shows a render texture and the text floats over an object in it.</param>
    public FlyText(Transform? parent, string track_type, int pri, bool use_by_rt)
    {
        (_trackType, _isOverRenderTexture) = (track_type, use_by_rt);
        _root = FlyTextMgr.Instance.GetFlyTextObj(track_type, pri);
        if (_root == null)
            return;

        _root.Name = "fly";
        AttachTo(_root, parent);
        foreach (var component in _root.Components)
        {
            if (component is FlyTweenPosition tween)
                tween.flyText = this;
        }
    }

    /// <summary>Sets the position in the world over which the text floats.</summary>
    public void SetWorldPos(Vector3 world_pos) => _worldPos = world_pos;

    /// <summary>Sets the text's offset on the screen, relative to its world position.</summary>
    public void SetUIPos(Vector3 pos) => _uiOffset = pos;

    public Vector3 GetUIPos() => _uiOffset;

    /// <summary>
    /// Moves the text to where its world position currently appears on the screen. Call this whenever the camera or the text moves.
    /// </summary>
    public void UpdatePos()
    {
        if (_root == null)
            return;

        var point = FlyTextMgr.Instance.WorldPosToUI(_worldPos, _isOverRenderTexture);
        _root.Transform.LocalPosition = new Vector3(point.X + _uiOffset.X, point.Y + _uiOffset.Y, 0);
    }

    public void SetScale(int x, int y)
    {
        if (_root != null)
            _root.Transform.LocalScale = new Vector3(x, y, 1);
    }

    public FlyTweenPosition[]? GetFlyTweenPositionScript() =>
        _root == null ? null : [.. _root.Components.OfType<FlyTweenPosition>()];

    /// <summary>Starts the text's animations.</summary>
    public void Play()
    {
        if (_root == null)
            return;

        _tweens.Clear();
        _root.GetAllInChildren(_tweens);
        foreach (var tween in _tweens)
            tween.Play();
    }

    public bool IsPlayEnd()
    {
        foreach (var tween in _tweens)
        {
            if (!tween.IsPlayEnd())
                return false;
        }

        return true;
    }

    /// <summary>Returns the text's objects to their pools.</summary>
    public void Dispose()
    {
        // The pools may soon reuse the animated objects for other texts, so stop their animations.
        foreach (var tween in _tweens)
        {
            if (tween != null)
                tween.Stop();
        }

        var pool = FlyTextMgr.Instance;
        pool.RecycleImage(_image);
        pool.RecycleText(_text);
        pool.RecycleText(_prefix);
        pool.RecycleEffectNode(_effectNode);
        pool.RecycleFlyTextObj(_root, _trackType);
        (_image, _text, _prefix, _effectNode, _root) = (null, null, null, null, null);
        _tweens.Clear();
    }

    /// <summary>Shows a string at full opacity, even if the previous one had faded out.</summary>
    public FlyText GetText(string value)
    {
        if (_root == null)
            return this;

        _root.Name = value;
        if (_text == null)
            _text = FlyTextMgr.Instance.GetText();
        AttachTo(_text, _root.Transform);
        _text.GetComponent<Text>()!.Content = value;
        _text.GetComponent<TextGradient>()!.Enabled = false;
        _alpha = 1;
        ApplyAlpha(_text);
        return this;
    }

    /// <summary>Shows a sprite of the atlas for floating texts.</summary>
    /// <param name="id">The sprite's name.</param>
    public FlyText GetImage(string id)
    {
        if (_root == null)
            return this;

        _root.Name = id;
        if (_image == null)
            _image = FlyTextMgr.Instance.GetImage();
        AttachTo(_image, _root.Transform);
        var image = _image.GetComponent<Image>()!;
        image.Color = Color.White;
        USpriteMgr.Instance.SetImageSprite(Atlas, id, image, Atlas, PlaceholderSprite, null);
        return this;
    }

    /// <summary>Returns the parent for effects that scripts add.</summary>
    public SceneObject? GetEffectNode()
    {
        if (_root == null || _effectNode != null)
            return _effectNode;

        _effectNode = FlyTextMgr.Instance.GetEffectNode();
        AttachTo(_effectNode, _root.Transform);
        _effectNode.Name = "EffectNode";
        return _effectNode;
    }

    /// <summary>Adds a second label, drawn behind the text and the image.</summary>
    public void AddPrefix(string prefix, int font_size, Color color, Color outline_color, Color top_color, Color bottom_color)
    {
        if (_root == null)
            return;

        if (_prefix == null)
            _prefix = FlyTextMgr.Instance.GetText();
        AttachTo(_prefix, _root.Transform);
        _prefix.Transform.SetAsFirstSibling();
        var text = _prefix.GetComponent<Text>()!;
        (text.Content, text.FontSize, text.FontStyle, text.Color) = (prefix, font_size, FontStyle.Italic, color);
        _prefix.GetComponent<Outline>()!.EffectColor = outline_color;
        SetGradient(_prefix, top_color, bottom_color);
    }

    public void SetColor(Color color, Color effect_color)
    {
        if (_text == null)
            return;

        _text.GetComponent<Text>()!.Color = color with { a = _alpha };
        _text.GetComponent<Outline>()!.EffectColor = effect_color with { a = _alpha };
    }

    public void SetGradientColor(Color top, Color bottom)
    {
        if (_text != null)
            SetGradient(_text, top with { a = _alpha }, bottom with { a = _alpha });
    }

    public void SetFontSize(int font_size)
    {
        if (_text != null)
            _text.GetComponent<Text>()!.FontSize = font_size;
    }

    public void SetAlpha(float alpha)
    {
        if (_root == null)
            return;

        _alpha = alpha;
        if (_text != null)
            ApplyAlpha(_text);
        if (_prefix != null)
            ApplyAlpha(_prefix);
        if (_image != null)
            _image.GetComponent<Image>()!.Color = Color.White with { a = alpha };
    }

    private static void AttachTo(SceneObject go, Transform? parent)
    {
        var transform = go.Transform;
        transform.SetParent(parent, keepWorldPosition: false);
        (transform.LocalPosition, transform.LocalScale, transform.LocalRotation) = (Vector3.Zero, Vector3.One, Quaternion.Identity);
    }

    private static void SetGradient(SceneObject go, Color top, Color bottom)
    {
        var gradient = go.GetComponent<TextGradient>()!;
        (gradient.topColor, gradient.bottomColor, gradient.Enabled) = (top, bottom, true);
        go.GetComponent<Text>()!.MarkVerticesDirty();
    }

    private void ApplyAlpha(SceneObject go)
    {
        var text = go.GetComponent<Text>()!;
        text.Color = text.Color with { a = _alpha };
        var outline = go.GetComponent<Outline>()!;
        outline.EffectColor = outline.EffectColor with { a = _alpha };
        var gradient = go.GetComponent<TextGradient>()!;
        Color top = gradient.topColor;
        Color bottom = gradient.bottomColor;
        (gradient.topColor, gradient.bottomColor) = (top with { a = _alpha }, bottom with { a = _alpha });
    }
}
