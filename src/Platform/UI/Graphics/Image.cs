namespace Platform;

/// <summary>Displays a sprite, or a plain color without one.</summary>
public class Image : Graphic, ILayoutElement
{
    /// <summary>
    /// Maximum number of tiles. Tiles are enlarged if there would be more, since a tiny sprite on a large image would need countless
    /// triangles.
    /// </summary>
    private const int MaxTiles = 4000;

    [Saved]
    public Sprite? Sprite
    {
        get;
        set => SetSprite(ref field, value);
    }

    /// <summary>Displayed instead of <see cref="Sprite"/>, which keeps its value.</summary>
    public Sprite? OverrideSprite
    {
        get => field != null ? field : Sprite;
        set => SetSprite(ref field, value);
    }

    [Saved]
    public ImageType Type
    {
        get;
        set
        {
            if (!TrySetField(ref field, value))
                return;

            MarkVerticesDirty();
            MarkLayoutDirty();
        }
    }

    /// <summary>Whether a simple or filled image keeps the aspect ratio of its sprite.</summary>
    [Saved]
    public bool PreserveAspect
    {
        get;
        set => SetField(ref field, value);
    }

    /// <summary>Whether a sliced image includes its center.</summary>
    [Saved]
    public bool FillCenter
    {
        get;
        set => SetField(ref field, value);
    }
        = true;

    [Saved]
    public FillMethod FillMethod
    {
        get;
        set => SetField(ref field, value);
    }

    /// <summary>Whether a filled image grows in the opposite direction.</summary>
    [Saved]
    public bool FillReversed
    {
        get;
        set => SetField(ref field, value);
    }

    /// <summary>The visible fraction of a filled image, from 0 to 1.</summary>
    [Saved]
    public float FillAmount
    {
        get;
        set => SetField(ref field, Math.Clamp(value, 0, 1));
    }
        = 1;

    public bool HasBorder => OverrideSprite != null && OverrideSprite.Border != Vector4.Zero;

    public override Texture? MainTexture => OverrideSprite == null ? base.MainTexture : OverrideSprite.Texture;

    public float preferredWidth => GetPreferredSize(0);

    public float preferredHeight => GetPreferredSize(1);

    /// <summary>Resizes the element to the size of its sprite.</summary>
    public void SetNativeSize()
    {
        if (OverrideSprite == null)
            return;

        UIRect.SetSize(0, OverrideSprite.Rect.width);
        UIRect.SetSize(1, OverrideSprite.Rect.height);
    }

    protected override void FillMesh(UIMeshBuilder mesh)
    {
        var sprite = OverrideSprite;
        var rect = GetPixelAdjustedRect();
        if (sprite == null)
        {
            if (Type == ImageType.Filled)
                FillPartially(mesh, rect, new Vector4(0, 0, 1, 1));
            else
                mesh.AddRect(rect.Position, rect.Position + rect.Size, new Vector4(0, 0, 1, 1), Color);
            return;
        }

        if (PreserveAspect && Type is ImageType.Simple or ImageType.Filled)
            rect = FitToAspectRatio(rect, sprite);

        switch (Type)
        {
            case ImageType.Sliced when HasBorder:
                FillSliced(mesh, rect, sprite);
                break;
            case ImageType.Tiled:
                FillTiled(mesh, rect, sprite);
                break;
            case ImageType.Filled:
                FillPartially(mesh, rect, sprite.OuterUv);
                break;
            default:
                mesh.AddRect(rect.Position, rect.Position + rect.Size, sprite.OuterUv, Color);
                break;
        }
    }

    private float GetPreferredSize(int axis)
    {
        var sprite = OverrideSprite;
        if (sprite == null)
            return 0;
        if (Type is not (ImageType.Sliced or ImageType.Tiled))
            return sprite.Rect.Size[axis];

        // The center of sliced and tiled images can shrink to nothing.
        var border = sprite.Border;
        return axis == 0 ? border.X + border.Z : border.Y + border.W;
    }

    private void SetSprite(ref Sprite? field, Sprite? value)
    {
        if (TrySetField(ref field, value))
            MarkAllDirty();
    }

    private void SetField<T>(ref T field, T value)
    {
        if (TrySetField(ref field, value))
            MarkVerticesDirty();
    }

    private Rect FitToAspectRatio(Rect rect, Sprite sprite)
    {
        if (rect.width <= 0 || rect.height <= 0)
            return rect;

        var aspect = sprite.Rect.width / sprite.Rect.height;
        var size = rect.width / rect.height > aspect
            ? new Vector2(rect.height * aspect, rect.height)
            : new Vector2(rect.width, rect.width / aspect);
        var corner = rect.Position + (rect.Size - size) * UIRect.Pivot;
        return new Rect(corner.X, corner.Y, size.X, size.Y);
    }

    /// <summary>Draws nine parts: the corners keep their size, the edges stretch in one direction, and the center in both.</summary>
    private void FillSliced(UIMeshBuilder mesh, Rect rect, Sprite sprite)
    {
        var border = FitBorder(rect, sprite.Border);
        var (outer, inner) = (sprite.OuterUv, sprite.InnerUv);
        Span<float> x = [rect.x, rect.x + border.X, rect.XMax - border.Z, rect.XMax];
        Span<float> y = [rect.y, rect.y + border.Y, rect.YMax - border.W, rect.YMax];
        Span<float> u = [outer.X, inner.X, inner.Z, outer.Z];
        Span<float> v = [outer.Y, inner.Y, inner.W, outer.W];
        for (var column = 0; column < 3; column++)
        {
            for (var row = 0; row < 3; row++)
            {
                if (column == 1 && row == 1 && !FillCenter)
                    continue;

                var min = new Vector2(x[column], y[row]);
                var max = new Vector2(x[column + 1], y[row + 1]);
                if (max.X > min.X && max.Y > min.Y)
                    mesh.AddRect(min, max, new Vector4(u[column], v[row], u[column + 1], v[row + 1]), Color);
            }
        }
    }

    /// <summary>Shrinks borders that would overlap. All shrink by the same factor so that round corners stay round.</summary>
    private static Vector4 FitBorder(Rect rect, Vector4 border)
    {
        var x = border.X + border.Z > rect.width ? rect.width / (border.X + border.Z) : 1;
        var y = border.Y + border.W > rect.height ? rect.height / (border.Y + border.W) : 1;
        return border * Math.Min(x, y);
    }

    private void FillTiled(UIMeshBuilder mesh, Rect rect, Sprite sprite)
    {
        var tile = sprite.Rect.Size;
        var uv = sprite.OuterUv;
        if (tile.X < 1 || tile.Y < 1)
            return;

        var count = rect.width / tile.X * (rect.height / tile.Y);
        if (count > MaxTiles)
            tile *= MathF.Sqrt(count / MaxTiles) + 0.01f;

        for (var y = rect.y; y < rect.YMax; y += tile.Y)
        {
            for (var x = rect.x; x < rect.XMax; x += tile.X)
            {
                var max = new Vector2(Math.Min(x + tile.X, rect.XMax), Math.Min(y + tile.Y, rect.YMax));
                var fraction = new Vector2((max.X - x) / tile.X, (max.Y - y) / tile.Y);
                mesh.AddRect(new Vector2(x, y), max,
                    new Vector4(uv.X, uv.Y, float.Lerp(uv.X, uv.Z, fraction.X), float.Lerp(uv.Y, uv.W, fraction.Y)), Color);
            }
        }
    }

    private void FillPartially(UIMeshBuilder mesh, Rect rect, Vector4 uvRect)
    {
        if (FillAmount <= 0)
            return;

        if (FillMethod == FillMethod.Radial && FillAmount < 1)
        {
            FillRadial(mesh, rect, uvRect);
            return;
        }

        var axis = FillMethod == FillMethod.Vertical ? 1 : 0;
        var (min, max) = (Vector2.Zero, Vector2.One);
        if (FillReversed)
            min[axis] = 1 - FillAmount;
        else
            max[axis] = FillAmount;

        var (uvStart, uvSize) = (new Vector2(uvRect.X, uvRect.Y), new Vector2(uvRect.Z - uvRect.X, uvRect.W - uvRect.Y));
        var (uvMin, uvMax) = (uvStart + min * uvSize, uvStart + max * uvSize);
        mesh.AddRect(rect.Position + min * rect.Size, rect.Position + max * rect.Size,
            new Vector4(uvMin, uvMax.X, uvMax.Y), Color);
    }

    /// <summary>Draws a triangle fan around the center, from the top to the current angle.</summary>
    private void FillRadial(UIMeshBuilder mesh, Rect rect, Vector4 uvRect)
    {
        var end = FillAmount * 8;
        var first = mesh.VertexCount;
        Add(new Vector2(0.5f));
        Add(GetEdgePoint(0));
        for (var eighth = 1; eighth < end; eighth += 2)
            Add(GetEdgePoint(eighth));
        Add(GetEdgePoint(end));
        for (var i = first + 1; i + 1 < mesh.VertexCount; i++)
            mesh.AddTriangle(first, i, i + 1);

        void Add(Vector2 point)
        {
            if (FillReversed)
                point.X = 1 - point.X;
            mesh.AddVertex(new Vector3(rect.Position + point * rect.Size, 0), Color,
                new Vector2(float.Lerp(uvRect.X, uvRect.Z, point.X), float.Lerp(uvRect.Y, uvRect.W, point.Y)));
        }
    }

    /// <summary>
    /// Returns the point on the rectangle's edge in a direction, clockwise from the top, as a fraction of the rectangle's size.
    /// </summary>
    private static Vector2 GetEdgePoint(float eighthTurns)
    {
        var angle = eighthTurns * MathF.PI / 4;
        var direction = new Vector2(MathF.Sin(angle), MathF.Cos(angle));
        return new Vector2(0.5f) + direction / (2 * Math.Max(MathF.Abs(direction.X), MathF.Abs(direction.Y)));
    }
}

/// <summary>Direction in which a filled image grows.</summary>
public enum FillMethod
{
    /// <summary>From the left.</summary>
    Horizontal,

    /// <summary>From the bottom.</summary>
    Vertical,

    /// <summary>Clockwise from the top.</summary>
    Radial,
}

/// <summary>How an image fills its rectangle.</summary>
public enum ImageType
{
    /// <summary>Stretches the sprite.</summary>
    Simple,

    /// <summary>Stretches the sprite, but not its borders.</summary>
    Sliced,

    /// <summary>Repeats the sprite.</summary>
    Tiled,

    /// <summary>Shows a part of the sprite, such as for a progress bar.</summary>
    Filled,
}
