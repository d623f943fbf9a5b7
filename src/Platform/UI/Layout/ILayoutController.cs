namespace Platform;

/// <summary>Sets the sizes of rectangles in the layout pass: all widths first, then the heights.</summary>
public interface ILayoutController
{
    void SetLayoutHorizontal();

    void SetLayoutVertical();
}
