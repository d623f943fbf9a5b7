/// <summary>
/// Crops an image to another rectangle. Updated when the image itself moves, but not when its parent or the other rectangle does.
/// </summary>
public sealed class UIRawImageRectMask : MeshEffect, IStep
{
    public UIRect? MaskRect;

    public ComponentType Type;

    private Graphic? _image;
    private Vector3 _lastPosition;
    private Quaternion _lastRotation = Quaternion.Identity;
    private Vector3 _lastScale = Vector3.One;

    public Graphic? image
    {
        get
        {
            if (_image == null)
                _image = Type == ComponentType.Image ? GetComponent<Image>() : GetComponent<RawImage>();
            return _image;
        }
    }

    public override void ModifyMesh(UIMeshBuilder mesh)
    {
        if (!IsActive() || MaskRect == null || image is not Graphic graphic)
            return;

        mesh.Clear();
        var (uvMin, uvMax) = GetUvs(graphic);
        Span<Vector3> corners = stackalloc Vector3[4];
        MaskRect.GetLocalCorners(corners);
        var rect = graphic.UIRect;
        foreach (var corner in corners)
        {
            var point = rect.InverseTransformPoint(MaskRect.TransformPoint(corner));
            var fraction = rect.Pivot + new Vector2(point.X, point.Y) / rect.Rect.Size;
            mesh.AddVertex(
                new UIVertex { position = point, color = graphic.Color, uv0 = new Vector4(uvMin + (uvMax - uvMin) * fraction, 0, 0) });
        }

        mesh.AddTriangle(0, 1, 2);
        mesh.AddTriangle(2, 3, 0);
    }

    void IStep.Step(in FrameTime time)
    {
        var transform = Transform;
        if (transform.LocalPosition == _lastPosition && transform.LocalRotation == _lastRotation && transform.LocalScale == _lastScale)
            return;

        (_lastPosition, _lastRotation, _lastScale) = (transform.LocalPosition, transform.LocalRotation, transform.LocalScale);
        MarkVerticesDirty();
    }

    private static (Vector2 Min, Vector2 Max) GetUvs(Graphic graphic)
    {
        if (graphic is RawImage raw)
            return (raw.UvRect.Position, raw.UvRect.Position + raw.UvRect.Size);
        if (graphic is not Image { OverrideSprite: Sprite sprite } || sprite == null)
            return default;

        var uv = sprite.InnerUv;
        return (new Vector2(uv.X, uv.Y), new Vector2(uv.Z, uv.W));
    }
}

/// <summary>The type of graphic that a <see cref="UIRawImageRectMask"/> masks.</summary>
public enum ComponentType
{
    RawImage,
    Image,
}
