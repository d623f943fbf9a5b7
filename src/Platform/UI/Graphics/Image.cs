namespace Platform;

/// <summary>Shows a sprite, or a plain colour without one.</summary>
public partial class Image : Graphic, ILayoutElement
{
    [Saved]
    public Sprite? Sprite
    {
        get;
        set => SetSprite(ref field, value);
    }

    /// <summary>Shown instead of the sprite, which stays as it is.</summary>
    public Sprite? OverrideSprite
    {
        get => field != null ? field : Sprite;
        set => SetSprite(ref field, value);
    }

    [Saved]
    public ImageType Type
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Whether a simple image keeps the sprite's shape inside of its rectangle.</summary>
    [Saved]
    public bool PreserveAspect
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Whether a sliced image shows its middle too.</summary>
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

    /// <summary>Whether a filled image grows from the other side, or against the clock.</summary>
    [Saved]
    public bool FillReversed
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>The shown part of a filled image, from 0 to 1.</summary>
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

    /// <summary>Takes the size of the sprite.</summary>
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

        // Between its borders such an image can be as small as it likes.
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
