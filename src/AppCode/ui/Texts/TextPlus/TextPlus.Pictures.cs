using System.Globalization;

// The objects that show a text's pictures, in a container for each kind. They are hidden when not needed, and used again.
public sealed partial class TextPlus
{
    private const string SpriteContainer = "sprite";
    private const string TextureContainer = "texture";
    private const string FaceContainer = "face";

    private SceneObject? _spriteContainer;
    private SceneObject? _textureContainer;
    private SceneObject? _faceContainer;

    /// <summary>Places the pictures in the same frame as the letters.</summary>
    public override void GraphicUpdateComplete()
    {
        if (_arePicturesDirty && font != null && IsActiveAndEnabled)
            PlacePictures();
    }

    private void PlacePictures()
    {
        _arePicturesDirty = false;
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

        // Another size of the element may have moved it.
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

    /// <summary>Hides the pictures of the last text and gives back its marks.</summary>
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
        // A copied element has brought its containers along.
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
