namespace Platform;

/// <summary>Displays a texture or a part of it.</summary>
public sealed class RawImage : Graphic
{
    [Saved]
    public Texture? Texture
    {
        get;
        set
        {
            if (TrySetField(ref field, value))
                MarkMaterialDirty();
        }
    }

    /// <summary>The visible part in texture coordinates. Outside 0 to 1, the texture repeats or its edge stretches.</summary>
    [Saved]
    public Rect UvRect
    {
        get;
        set
        {
            if (TrySetField(ref field, value))
                MarkVerticesDirty();
        }
    }
        = new(0, 0, 1, 1);

    public override Texture? MainTexture => Texture != null ? Texture : base.MainTexture;

    /// <summary>Resizes the element to the size of the visible part of the texture.</summary>
    public void SetNativeSize()
    {
        if (MainTexture is not Texture texture || texture == null)
            return;

        UIRect.SetSize(0, texture.Width * UvRect.width);
        UIRect.SetSize(1, texture.Height * UvRect.height);
    }

    protected override void FillMesh(UIMeshBuilder mesh)
    {
        var rect = GetPixelAdjustedRect();
        var uv = new Vector4(UvRect.x, UvRect.y, UvRect.XMax, UvRect.YMax);
        mesh.AddRect(rect.Position, rect.Position + rect.Size, uv, Color);
    }
}
