namespace Platform;

/// <summary>Shows a texture, or a part of it.</summary>
public sealed class RawImage : Graphic
{
    [Saved]
    public Texture? Texture
    {
        get;
        set
        {
            if (TrySet(ref field, value))
                MarkMaterialDirty();
        }
    }

    /// <summary>The shown part of the texture in fractions of its size; beyond 0 to 1 it repeats or stretches.</summary>
    [Saved]
    public Rect UvRect
    {
        get;
        set
        {
            if (TrySet(ref field, value))
                MarkVerticesDirty();
        }
    }
        = new(0, 0, 1, 1);

    public override Texture? MainTexture => Texture != null ? Texture : base.MainTexture;

    /// <summary>Takes the size of the texture.</summary>
    public void SetNativeSize()
    {
        if (MainTexture is not Texture texture || texture == null)
            return;

        UIRect.SetSize(0, texture.Width * UvRect.width);
        UIRect.SetSize(1, texture.Height * UvRect.height);
    }

    protected override void FillMesh(VertexHelper vh)
    {
        var rect = GetPixelAdjustedRect();
        var uv = new Vector4(UvRect.x, UvRect.y, UvRect.XMax, UvRect.YMax);
        vh.AddRect(rect.Position, rect.Position + rect.Size, uv, Color);
    }
}
