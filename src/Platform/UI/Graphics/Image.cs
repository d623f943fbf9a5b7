namespace Platform;

/// <summary>Displays a sprite, or a plain color without one.</summary>
public partial class Image : Graphic, ILayoutElement
{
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
            if (!TrySet(ref field, value))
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
        set => Set(ref field, value);
    }

    /// <summary>Whether a sliced image includes its center.</summary>
    [Saved]
    public bool FillCenter
    {
        get;
        set => Set(ref field, value);
    }
        = true;

    [Saved]
    public FillMethod FillMethod
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Whether a filled image grows from the opposite side, or counterclockwise.</summary>
    [Saved]
    public bool FillReversed
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>The visible fraction of a filled image, from 0 to 1.</summary>
    [Saved]
    public float FillAmount
    {
        get;
        set => Set(ref field, Math.Clamp(value, 0, 1));
    }
        = 1;

    public bool HasBorder => OverrideSprite != null && OverrideSprite.Border != Vector4.Zero;

    public override Texture? MainTexture => OverrideSprite == null ? base.MainTexture : OverrideSprite.Texture;

    public float preferredWidth => PreferredSize(0);

    public float preferredHeight => PreferredSize(1);

    /// <summary>Resizes the element to the size of its sprite.</summary>
    public void SetNativeSize()
    {
        if (OverrideSprite == null)
            return;

        UIRect.SetSize(0, OverrideSprite.Rect.width);
        UIRect.SetSize(1, OverrideSprite.Rect.height);
    }

    private float PreferredSize(int axis)
    {
        var sprite = OverrideSprite;
        if (sprite == null)
            return 0;
        if (Type is not (ImageType.Sliced or ImageType.Tiled))
            return sprite.Rect.Size[axis];

        // Only the borders of such an image need space.
        var border = sprite.Border;
        return axis == 0 ? border.X + border.Z : border.Y + border.W;
    }

    private void SetSprite(ref Sprite? field, Sprite? value)
    {
        if (TrySet(ref field, value))
            MarkAllDirty();
    }

    private void Set<T>(ref T field, T value)
    {
        if (TrySet(ref field, value))
            MarkVerticesDirty();
    }
}
