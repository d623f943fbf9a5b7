namespace Platform;

/// <summary>A post-processing effect on a camera's object.</summary>
public interface IPicturePass
{
    /// <summary>
    /// Whether <see cref="DrawPicture"/> needs a copy of the camera's image. Effects that only draw over the image don't.
    /// </summary>
    bool ReadsPicture => true;

    /// <summary>Draws the source into the target, usually with <see cref="RenderSystem.Copy"/>.</summary>
    /// <param name="source">A copy of the target. Null unless <see cref="ReadsPicture"/> is true.</param>
    void DrawPicture(RenderTexture? source, RenderTexture target);
}
