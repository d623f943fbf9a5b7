using System.Globalization;

// Converts the laid-out text to a mesh, and places the images over it. There is one container per type of image; unused objects are hidden
// and reused.
public sealed partial class TextPlus
{
    /// <summary>As a multiple of the font size.</summary>
    private const float EllipsisDotRadius = 0.05f;

    private const string SpriteContainerName = "sprite";
    private const string TextureContainerName = "texture";
    private const string FaceContainerName = "face";

    private readonly TextGenerator _generator = new();
    private readonly List<LineArea> _linkAreas = [];
    private readonly List<LineArea> _underlineAreas = [];
    private readonly List<UIVertex> _characterVertices = [];
    private readonly UIVertex[] _quadVertices = new UIVertex[4];
    private SceneObject? _spriteContainer;
    private SceneObject? _textureContainer;
    private SceneObject? _faceContainer;

    public override Texture? MainTexture => font != null ? font.Material.MainTexture : base.MainTexture;

    /// <summary>Places the images in the same frame as the characters.</summary>
    public override void GraphicUpdateComplete()
    {
        if (_areImagesDirty && font != null && IsActiveAndEnabled)
            PlaceImages();
    }

    /// <summary>Keeps the previous mesh if there is no font.</summary>
    protected override void UpdateGeometry()
    {
        if (font != null)
            base.UpdateGeometry();
    }

    protected override void FillMesh(UIMeshBuilder mesh)
    {
        _generator.LayOut(_layoutText, GetGenerationSettings(UIRect.Rect.Size));
        _linkAreas.Clear();
        _underlineAreas.Clear();
        _characterVertices.Clear();

        var vertexData = s_vertexDataPool.Get();
        InitVertexData(vertexData);
        if (supportRichText && _hasValidTags)
        {
            _rootMark!.ReadLayout(vertexData);
            AddCharacters(mesh, vertexData);
            AddUnderlines(mesh, vertexData.UnitsPerPixel);
        }
        else
        {
            vertexData.AddVertices(0, vertexData.CharacterCount);
            AddCharacterQuads(mesh, _characterVertices.Count);
        }

        s_vertexDataPool.Release(vertexData);
    }

    private void InitVertexData(VertexData data)
    {
        var unit = 1 / PixelsPerUnit;
        var first = _generator.Vertices[0].position * unit;
        var start = new Vector2(first.X, first.Y);

        // The generator also counts the end of the text, unless the text is truncated.
        data.CharacterCount = Math.Min(_generator.CharacterCount, _layoutText.Length);
        data.UnitsPerPixel = unit;
        data.PixelSnapOffset = SnapToPixel(start) - start;
        data.Generator = _generator;
        data.LinkAreas = _linkAreas;
        data.UnderlineAreas = _underlineAreas;
        data.CharacterVertices = _characterVertices;
    }

    /// <summary>Adds the characters. In truncated text, <see cref="autoEllipsis"/> replaces the last two with three dots.</summary>
    private void AddCharacters(UIMeshBuilder mesh, VertexData data)
    {
        var isShortened = autoEllipsis && data.CharacterCount < _layoutText.Length;
        var count = _characterVertices.Count - (isShortened ? 8 : 0);
        if (count <= 0)
            return;

        AddCharacterQuads(mesh, count);
        if (!isShortened)
            return;

        var line = data.Lines[^1];
        var right = _characterVertices[count - 2].position.X;
        var centerY = (line.Top - line.Height / 2f) * data.UnitsPerPixel + data.PixelSnapOffset.Y;
        var radius = fontSize * EllipsisDotRadius;
        for (var dot = 0; dot < 3; dot++)
        {
            var x = right + radius * (3 + 6 * dot);
            AddRectangle(mesh, new Vector2(x - radius, centerY - radius), new Vector2(x + radius, centerY + radius), Color);
        }
    }

    private void AddUnderlines(UIMeshBuilder mesh, float unitsPerPixel)
    {
        foreach (var area in _underlineAreas)
        {
            var top = area.Bottom - underlineInterval * unitsPerPixel;
            var color = area.UnderlineColor == null ? underlineColor : GetColorFromCode(area.UnderlineColor);
            AddRectangle(mesh, new Vector2(area.Left, top - underlineWidth * unitsPerPixel), new Vector2(area.Right, top), color);
        }
    }

    private void AddCharacterQuads(UIMeshBuilder mesh, int vertexCount)
    {
        for (var i = 0; i + 3 < vertexCount; i += 4)
        {
            _characterVertices.CopyTo(i, _quadVertices, 0, 4);
            mesh.AddQuad(_quadVertices);
        }
    }

    /// <summary>Adds a plain rectangle, using the white corner of the font's texture.</summary>
    private static void AddRectangle(UIMeshBuilder mesh, Vector2 min, Vector2 max, Color color) =>
        mesh.AddRect(min, max, Vector4.Zero, color);

    private void PlaceImages()
    {
        _areImagesDirty = false;
        PlaceMarks(_spriteMarks, ref _spriteContainer, SpriteContainerName);
        PlaceMarks(_textureMarks, ref _textureContainer, TextureContainerName);
        PlaceMarks(_faceMarks, ref _faceContainer, FaceContainerName);
    }

    private void PlaceMarks<T>(List<T> marks, ref SceneObject? container, string containerName) where T : ImageMark
    {
        if (marks.Count == 0)
            return;

        if (container == null)
            container = FindOrCreateChildGo(Transform, containerName);
        container.SetActive(true);

        // A change of the element's size may have moved the container.
        container.Transform.LocalPosition = Vector3.Zero;
        for (var i = 0; i < marks.Count; i++)
            PlaceMark(marks[i], i, container.Transform);
    }

    private void PlaceMark(ImageMark mark, int index, Transform container)
    {
        if (!mark.IsVisible)
        {
            if (mark.SceneObject != null)
                mark.SceneObject.SetActive(false);
            return;
        }

        if (mark.SceneObject == null)
            mark.SceneObject = FindOrCreateChildGo(container, index.ToString(CultureInfo.InvariantCulture));
        mark.Show(mark.SceneObject, RaycastTarget);
        mark.SceneObject.SetActive(true);

        var rect = (UIRect)mark.SceneObject.Transform;
        rect.SizeDelta = new Vector2(mark.Width, mark.Height);
        rect.LocalPosition = new Vector3(mark.Center, 0);
    }

    private SceneObject FindOrCreateChildGo(Transform parent, string name)
    {
        if (parent.Find(name) is Transform child)
            return child.SceneObject;

        var rect = new SceneObject(name) { Layer = SceneObject.Layer }.AddComponent<UIRect>();
        rect.SetParent(parent, keepWorldPosition: false);
        rect.LocalPosition = Vector3.Zero;
        rect.SizeDelta = Vector2.Zero;
        return rect.SceneObject;
    }

    /// <summary>Hides the previous text's images and releases its marks.</summary>
    private void CleanMarks()
    {
        Hide(_spriteMarks, ref _spriteContainer, SpriteContainerName);
        Hide(_textureMarks, ref _textureContainer, TextureContainerName);
        Hide(_faceMarks, ref _faceContainer, FaceContainerName);
        s_rootMarkPool.Release(_rootMark);
        _rootMark = null;
    }

    private void Hide<T>(List<T> marks, ref SceneObject? container, string name) where T : ImageMark
    {
        // A copied element already has its containers.
        if (container == null && Transform.Find(name) is Transform child)
            container = child.SceneObject;
        if (container != null)
            container.SetActive(false);

        foreach (var mark in marks)
        {
            if (mark.SceneObject != null)
                mark.SceneObject.SetActive(false);
        }

        marks.Clear();
    }

    /// <summary>The part of a line that belongs to a link or has an underline, in the element's local space.</summary>
    private readonly record struct LineArea(float Left, float Right, float Top, float Bottom, string? LinkTarget, string? UnderlineColor);

    /// <summary>The laid-out text that marks read, and the lists to which they add their areas and vertices.</summary>
    private sealed class VertexData : IPoolable
    {
        /// <summary>Number of characters in the layout string that were laid out.</summary>
        public int CharacterCount;
        public float UnitsPerPixel;

        public Vector2 PixelSnapOffset;
        public TextGenerator? Generator;
        public List<LineArea>? LinkAreas;
        public List<LineArea>? UnderlineAreas;

        /// <summary>Four vertices per character.</summary>
        public List<UIVertex>? CharacterVertices;

        public ReadOnlySpan<TextLine> Lines => Generator!.Lines;

        public void Clean()
        {
            CharacterCount = 0;
            UnitsPerPixel = 0;
            PixelSnapOffset = Vector2.Zero;
            Generator = null;
            (LinkAreas, UnderlineAreas, CharacterVertices) = (null, null, null);
        }

        public void AddVertices(int startCharacter, int endCharacter)
        {
            for (var i = startCharacter * 4; i < endCharacter * 4; i++)
                CharacterVertices!.Add(Generator!.Vertices[i] with { position = new Vector3(GetVertexPosition(i), 0) });
        }

        /// <summary>Returns the area from the upper left corner of one character to the lower right corner of another.</summary>
        public LineArea GetArea(int firstCharacter, int lastCharacter)
        {
            var (start, end) = (GetVertexPosition(firstCharacter * 4), GetVertexPosition(lastCharacter * 4 + 2));
            return new LineArea(start.X, end.X, start.Y, end.Y, null, null);
        }

        public Vector2 GetCenter(int characterIndex) =>
            (GetVertexPosition(characterIndex * 4) + GetVertexPosition(characterIndex * 4 + 2)) / 2;

        private Vector2 GetVertexPosition(int vertexIndex)
        {
            var position = Generator!.Vertices[vertexIndex].position;
            return new Vector2(position.X, position.Y) * UnitsPerPixel + PixelSnapOffset;
        }
    }
}
