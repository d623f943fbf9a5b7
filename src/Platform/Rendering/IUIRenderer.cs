namespace Platform;

/// <summary>Draws the UI for the renderer, which doesn't know any UI classes.</summary>
internal interface IUIRenderer
{
    /// <summary>Adds the canvases that a camera draws to its queue.</summary>
    void CollectCanvases(Camera camera, DrawQueue queue);

    /// <summary>Draws the canvases that have no camera over the finished frame.</summary>
    void DrawOverlay(RenderTexture target);
}
