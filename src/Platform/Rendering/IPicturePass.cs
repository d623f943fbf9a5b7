namespace Platform;

/// <summary>A component beside a camera that changes each of its finished pictures.</summary>
public interface IPicturePass
{
    /// <summary>Whether it reads the picture; others draw over it, which spares a copy.</summary>
    bool ReadsPicture => true;

    /// <summary>Draws the source into the target, usually with <see cref="RenderSystem.Copy"/>.</summary>
    /// <param name="source">None unless <see cref="ReadsPicture"/>. The target holds the same.</param>
    void DrawPicture(RenderTexture? source, RenderTexture target);
}
