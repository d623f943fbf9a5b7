namespace Platform;

/// <summary>A texture that cameras draw into.</summary>
public sealed partial class RenderTexture : Texture
{
    public RenderTexture(int width, int height)
    {
        Width = width;
        Height = height;
    }

    /// <summary>Where drawing calls and read-backs go; none is the window.</summary>
    public static RenderTexture? Active { get; set; }
}
