namespace Platform;

/// <summary>Scales a canvas so that its layout stays the same in windows of other sizes.</summary>
public sealed class CanvasScaler : UIComponent
{
    /// <summary>The window size for which the UI was designed.</summary>
    [Saved]
    public Vector2 ReferenceResolution { get; set; } = new(1280, 720);

    /// <summary>0 scales with the window's width, 1 with its height, and values in between with both.</summary>
    [Saved]
    public float HeightWeight { get; set; }

    internal float GetScaleFactor(Vector2 sizeInPixels)
    {
        var reference = Vector2.Max(ReferenceResolution, Vector2.One);
        var width = MathF.Log2(sizeInPixels.X / reference.X);
        var height = MathF.Log2(sizeInPixels.Y / reference.Y);
        return MathF.Pow(2, float.Lerp(width, height, Math.Clamp(HeightWeight, 0, 1)));
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();

        // A hidden canvas keeps its scale, so that its layout is still right when it is shown again.
        if (SceneObject.ActiveInHierarchy && GetComponent<Canvas>() is Canvas canvas)
            canvas.ScaleFactor = 1;
    }
}
