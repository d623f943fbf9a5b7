/// <summary>Shows a picture only within another rectangle, as through a window. It follows this object's moves, not the window's.</summary>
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

    public override void ModifyMesh(VertexHelper vh)
    {
        if (!IsActive() || MaskRect == null || image is not Graphic graphic)
            return;

        vh.Clear();
        var (min, max) = PictureOf(graphic);
        var (from, to) = (MaskRect.OffsetMin - MaskRect.AnchoredPosition, MaskRect.OffsetMax - MaskRect.AnchoredPosition);
        ReadOnlySpan<Vector2> corners = [from, new(from.X, to.Y), to, new(to.X, from.Y)];
        var rect = graphic.UIRect;
        foreach (var corner in corners)
        {
            var place = rect.InverseTransformPoint(MaskRect.TransformPoint(new Vector3(corner, 0)));
            var share = rect.Pivot + new Vector2(place.X, place.Y) / rect.Rect.Size;
            vh.AddVertex(new UiVertex { position = place, color = graphic.Color, uv0 = new Vector4(min + (max - min) * share, 0, 0) });
        }

        vh.AddTriangle(0, 1, 2);
        vh.AddTriangle(2, 3, 0);
    }

    void IStep.Step(in FrameTime time)
    {
        var place = Transform;
        if (place.LocalPosition == _lastPosition && place.LocalRotation == _lastRotation && place.LocalScale == _lastScale)
            return;

        (_lastPosition, _lastRotation, _lastScale) = (place.LocalPosition, place.LocalRotation, place.LocalScale);
        MarkVerticesDirty();
    }

    private static (Vector2 Min, Vector2 Max) PictureOf(Graphic graphic)
    {
        if (graphic is RawImage raw)
            return (raw.UvRect.Position, raw.UvRect.Position + raw.UvRect.Size);
        if (graphic is not Image { OverrideSprite: Sprite sprite } || sprite == null)
            return default;

        var uv = sprite.InnerUv;
        return (new Vector2(uv.X, uv.Y), new Vector2(uv.Z, uv.W));
    }
}
