using GameEngine.ResNS;
using GameEngine.Utils;
using Plugins.Utils;

/// <summary>
/// Draws many small images and single-line labels as one mesh, and deactivates their own objects. Until the sprite atlas is loaded,
/// rebuilding the mesh only requests the atlas.
/// </summary>
[LuaVisible]
public sealed class ITBatch : UIComponent
{
    private static readonly int s_mainTextureId = Shader.PropertyId("_MainTexture");

    /// <summary>Z position of the text characters.</summary>
    public float Mid = 200;

    /// <summary>Z position of the images. Each image's own Z position is added to it.</summary>
    public float High = 100;

    private readonly List<Image> _images = [];
    private readonly List<Text> _texts = [];
    private readonly BatchMesh _mesh = new();
    private CanvasRenderer? _renderer;
    private Material? _textMaterial;
    private Material? _imageMaterial;

    /// <summary>Font of the first label, used for all labels.</summary>
    private Font? _font;

    /// <summary>Whether to rebuild the mesh at the end of the frame.</summary>
    public bool isDirty { get; set; }

    public void AddImage(Image? img)
    {
        if (img != null)
            _images.Add(img);
    }

    public bool RemoveImage(Image img) => _images.Remove(img);

    public bool HasImage(Image img) => _images.Contains(img);

    public void AddText(Text? text)
    {
        if (text == null)
            return;

        _texts.Add(text);
        if (_font == null)
            _font = text.Font != null ? text.Font : Font.Default;
        _font.RequestCharacters(text.Content, text.FontSize, text.FontStyle);
    }

    public bool RemoveText(Text text) => _texts.Remove(text);

    public bool HasText(Text text) => _texts.Contains(text);

    /// <summary>Rebuilds the mesh now. An empty batch keeps the previous mesh.</summary>
    public void Rebuild()
    {
        if (_images.Count == 0 && _texts.Count == 0)
            return;

        var atlas = BatchAtlas.Instance;
        if (!atlas.IsLoaded)
        {
            atlas.LoadAtlas();
            return;
        }

        RequestCharacters();
        _mesh.Reset(CountQuads());
        var toLocal = Transform.WorldToLocal;
        foreach (var image in _images)
        {
            if (image != null)
                Add(image, atlas, toLocal);
        }

        _mesh.BeginTextSubmesh();
        foreach (var text in _texts)
        {
            if (text != null)
                Add(text, toLocal);
        }

        _mesh.UpdateMesh();
        Show(atlas);
    }

    protected override void OnCreated() => Font.TextureRebuilt += OnTextureRebuilt;

    protected override void OnEnabled()
    {
        if (UpdateBindMgr.instance is UpdateBindMgr steps)
            steps.ITBatchLateUpdate += LateUpdate;
    }

    protected override void OnDisabled()
    {
        if (UpdateBindMgr.instance is UpdateBindMgr steps)
            steps.ITBatchLateUpdate -= LateUpdate;
    }

    protected override void OnDestroyed()
    {
        Font.TextureRebuilt -= OnTextureRebuilt;
        _mesh.Mesh.Destroy();
        if (_textMaterial != null)
            _textMaterial.Destroy();
        if (_imageMaterial != null)
            _imageMaterial.Destroy();
    }

    private void LateUpdate()
    {
        if (!isDirty)
            return;

        isDirty = false;
        Rebuild();
    }

    /// <summary>The glyphs have new texture coordinates. Only requests a rebuild, because one may be running right now.</summary>
    private void OnTextureRebuilt(Font font)
    {
        if (font == _font && _texts.Count > 0)
            isDirty = true;
    }

    /// <summary>
    /// Requests all characters before the first quad is added, because a growing font texture changes the texture coordinates of its
    /// glyphs.
    /// </summary>
    private void RequestCharacters()
    {
        foreach (var text in _texts)
        {
            if (text != null)
                _font!.RequestCharacters(text.Content, text.FontSize, text.FontStyle);
        }
    }

    private int CountQuads()
    {
        var count = _images.Count;
        foreach (var text in _texts)
            count += text == null ? 0 : text.Content.Length;
        return count;
    }

    private void Add(Image image, BatchAtlas atlas, in Matrix4x4 toLocal)
    {
        var name = image.Sprite == null ? "" : image.Sprite.Name;
        if (!atlas.TryGetSprite(name, out var sprite))
        {
            GameLogger.Error("ITBatch: {0} has no sprite {1}", BatchAtlas.AtlasPath, name);
            return;
        }

        Hide(image);
        var size = image.UIRect.Rect.Size;
        var center = Vector3.Transform(image.Transform.Position, toLocal);
        var min = new Vector2(center.X, center.Y) - size / 2;
        if (IsNearScreen(min, min + size))
        {
            _mesh.Add(min, min + size, High + image.Transform.LocalPosition.Z, image.Color,
                sprite!.uvLeftTop, sprite.uvRightTop, sprite.uvRightBottom, sprite.uvLeftBottom);
        }
    }

    /// <summary>
    /// Adds a line of text, centered horizontally and with its baseline on the rectangle's lower edge. Glyphs are spaced by their visible
    /// width, not by their advance.
    /// </summary>
    private void Add(Text text, in Matrix4x4 toLocal)
    {
        Hide(text);
        var size = text.UIRect.Rect.Size;
        var center = Vector3.Transform(text.Transform.Position, toLocal);
        var start = new Vector2(center.X, center.Y) - size / 2;
        var pen = 0f;
        var count = 0;
        foreach (var character in text.Content)
        {
            // Fonts have no glyphs for line breaks and tabs, and would show a box instead.
            if (char.IsControl(character) || !_font!.TryGetCharacter(character, out var glyph, text.FontSize, text.FontStyle))
                continue;

            var min = start + new Vector2(pen + glyph.MinX, glyph.MinY);
            var max = start + new Vector2(pen + glyph.MaxX, glyph.MaxY);
            if (!IsNearScreen(min, max))
                continue;

            _mesh.Add(min, max, Mid, text.Color, glyph.UvTopLeft, glyph.UvTopRight, glyph.UvBottomRight, glyph.UvBottomLeft);
            count++;
            pen += glyph.MaxX - glyph.MinX;
        }

        _mesh.ShiftLastQuads(count, (size.X - pen) / 2);
    }

    private void Show(BatchAtlas atlas)
    {
        if (_textMaterial == null)
            _textMaterial = new Material(ShaderMgr.instance.FindShader("UIBatch/TextOpt"));
        if (_imageMaterial == null)
            _imageMaterial = new Material(ShaderMgr.instance.FindShader("UIBatch/ImageOpt"));
        _imageMaterial.SetTexture(s_mainTextureId, atlas.Texture);
        if (_font != null)
            _textMaterial.SetTexture(s_mainTextureId, _font.Material.MainTexture);

        if (_renderer == null)
        {
            _renderer = UGUITools.AddMissingComponent<CanvasRenderer>(SceneObject);
            _renderer.SetMaterial(_imageMaterial, 0);
            _renderer.SetMaterial(_textMaterial, 1);
        }

        _renderer.SetMesh(_mesh.Mesh);
        var size = _mesh.Mesh.Bounds.Size;
        UIRect.SetSize(0, size.X);
        UIRect.SetSize(1, size.Y);
        Layout.MarkForRebuild(UIRect);
    }

    private static void Hide(Component element)
    {
        if (element.SceneObject.ActiveSelf)
            element.SceneObject.SetActive(false);
    }

    /// <summary>Whether the quad is within one window width and height of the batch's origin.</summary>
    private static bool IsNearScreen(Vector2 min, Vector2 max) =>
        MathF.Min(MathF.Abs(min.X), MathF.Abs(max.X)) <= ScreenResizeHelper.width
        && MathF.Min(MathF.Abs(min.Y), MathF.Abs(max.Y)) <= ScreenResizeHelper.height;
}
