namespace Platform;

/// <summary>
/// Reports the sizes that an element needs; -1 means unspecified. If an object has several of these components, the one with the
/// highest priority counts, and among equals the largest size.
/// </summary>
public interface ILayoutElement
{
    float minWidth => 0;

    float preferredWidth { get; }

    /// <summary>Relative share of the remaining space.</summary>
    float flexibleWidth => -1;

    float minHeight => 0;

    float preferredHeight { get; }

    float flexibleHeight => -1;

    int layoutPriority => 0;

    /// <summary>Called before the widths are read, for children before their parents.</summary>
    void CalculateLayoutInputHorizontal()
    {
    }

    /// <summary>Called before the heights are read, after all widths were set.</summary>
    void CalculateLayoutInputVertical()
    {
    }
}
