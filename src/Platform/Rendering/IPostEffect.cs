namespace Platform;

/// <summary>A post-processing effect on a camera's object.</summary>
public interface IPostEffect
{
    /// <summary>
    /// Whether <see cref="Draw"/> needs a copy of the camera's image. Effects that only draw over the image don't.
    /// </summary>
    bool ReadsSource => true;

    /// <summary>Draws the source into the target, usually with <see cref="RenderSystem.Copy"/>.</summary>
    /// <param name="source">A copy of the target. Null unless <see cref="ReadsSource"/> is true.</param>
    void Draw(RenderTexture? source, RenderTexture target);
}
