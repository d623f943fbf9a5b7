using System.Globalization;

// The objects that show the text's images, in one container per type. Unused ones are hidden and reused.
public sealed partial class TextPlus
{
    private const string SpriteContainer = "sprite";
    private const string TextureContainer = "texture";
    private const string FaceContainer = "face";

    private SceneObject? _spriteContainer;
    private SceneObject? _textureContainer;
    private SceneObject? _faceContainer;

    /// <summary>Places the images in the same frame as the characters.</summary>
    public override void GraphicUpdateComplete()
    {
        if (_areImagesDirty && font != null && IsActiveAndEnabled)
            PlaceImages();
    }

    private void PlaceImages()
    {
        _areImagesDirty = false;
        RefreshMarks(_spriteMarks, ref _spriteContainer, SpriteContainer);
        RefreshMarks(_textureMarks, ref _textureContainer, TextureContainer);
        RefreshMarks(_faceMarks, ref _faceContainer, FaceContainer);
    }

    private void RefreshMarks<T>(List<T> marks, ref SceneObject? container, string name) where T : InlineMark
    {
        if (marks.Count == 0)
            return;

        if (container == null)
            container = FindOrCreateChildGo(Transform, name);
        container.SetActive(true);

        // A change of the element's size may have moved the container.
        container.Transform.LocalPosition = Vector3.Zero;
        for (var i = 0; i < marks.Count; i++)
            RefreshMark(marks[i], i, container.Transform);
    }

    private void RefreshMark(InlineMark mark, int index, Transform container)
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
        rect.LocalPosition = new Vector3(mark.X, mark.Y, 0);
    }

    private SceneObject FindOrCreateChildGo(Transform parent, string name)
    {
        if (parent.Find(name) is Transform child)
            return child.SceneObject;

        var rect = new SceneObject(name) { Layer = SceneObject.Layer }.AddComponent<UIRect>();
        rect.SetParent(parent, keepWorldPlace: false);
        rect.LocalPosition = Vector3.Zero;
        rect.SizeDelta = Vector2.Zero;
        return rect.SceneObject;
    }

    /// <summary>Hides the previous text's images and releases its marks.</summary>
    private void CleanMarks()
    {
        Hide(_spriteMarks, ref _spriteContainer, SpriteContainer);
        Hide(_textureMarks, ref _textureContainer, TextureContainer);
        Hide(_faceMarks, ref _faceContainer, FaceContainer);
        s_rootMarkPool.Release(_rootMark);
        _rootMark = null;
    }

    private void Hide<T>(List<T> marks, ref SceneObject? container, string name) where T : InlineMark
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
}
