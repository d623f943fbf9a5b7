// The contents of a floating text: text, prefix, image and effect.
public sealed partial class FlyText
{
    private const string Atlas = "Global_Fly";
    private const string Placeholder = "Image_zhandou_buff67";

    private float _alpha = 1;

    /// <summary>Shows a string at full opacity, even if the previous one had faded out.</summary>
    public FlyText GetText(string value)
    {
        if (_root == null)
            return this;

        _root.Name = value;
        if (_text == null)
            _text = FlyTextMgr.Instance.GetText();
        Place(_text, _root.Transform);
        _text.GetComponent<Text>()!.Content = value;
        _text.GetComponent<TextGradient>()!.Enabled = false;
        _alpha = 1;
        Fade(_text);
        return this;
    }

    /// <param name="id">The sprite's name.</param>
    public FlyText GetImage(string id)
    {
        if (_root == null)
            return this;

        _root.Name = id;
        if (_image == null)
            _image = FlyTextMgr.Instance.GetImage();
        Place(_image, _root.Transform);
        var image = _image.GetComponent<Image>()!;
        image.Color = Color.White;
        USpriteMgr.Instance.SetImageSprite(Atlas, id, image, Atlas, Placeholder, null);
        return this;
    }

    /// <summary>Returns the parent for effects that scripts add.</summary>
    public SceneObject? GetEffectNode()
    {
        if (_root == null || _effectNode != null)
            return _effectNode;

        _effectNode = FlyTextMgr.Instance.GetEffectNode();
        Place(_effectNode, _root.Transform);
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
        Place(_prefix, _root.Transform);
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
            Fade(_text);
        if (_prefix != null)
            Fade(_prefix);
        if (_image != null)
            _image.GetComponent<Image>()!.Color = Color.White with { a = alpha };
    }

    private static void SetGradient(SceneObject go, Color top, Color bottom)
    {
        var gradient = go.GetComponent<TextGradient>()!;
        (gradient.topColor, gradient.bottomColor, gradient.Enabled) = (top, bottom, true);
        go.GetComponent<Text>()!.MarkVerticesDirty();
    }

    private void Fade(SceneObject go)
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
