/*
 * Names the parent edge for UIRect.SetInset, which treats Right and Top as far edges.
 */
namespace Platform;

public enum RectEdge
{
    Left,
    Right,
    Top,
    Bottom,
}
