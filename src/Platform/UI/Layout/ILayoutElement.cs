namespace Platform;

/// <summary>
/// Tells how much room an element wants. A size of -1 is none; of several on one object the highest priority counts,
/// among equals the largest size.
/// </summary>
public interface ILayoutElement
{
    float minWidth => 0;

    float preferredWidth { get; }

    /// <summary>The share of the room that is left over.</summary>
    float flexibleWidth => -1;

    float minHeight => 0;

    float preferredHeight { get; }

    float flexibleHeight => -1;

    int layoutPriority => 0;

    /// <summary>Called before the widths are read, children first.</summary>
    void CalculateLayoutInputHorizontal()
    {
    }

    /// <summary>Called before the heights are read, when the widths are set.</summary>
    void CalculateLayoutInputVertical()
    {
    }
}
