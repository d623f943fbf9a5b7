namespace Platform;

/// <summary>Something that the rebuild queue brings up to date before the next picture.</summary>
public interface ICanvasElement
{
    Transform Transform { get; }

    void Rebuild(RebuildStage stage);

    /// <summary>Called when the layout of all elements is done.</summary>
    void LayoutComplete()
    {
    }

    /// <summary>Called when the triangles of all elements are done.</summary>
    void GraphicUpdateComplete()
    {
    }
}
