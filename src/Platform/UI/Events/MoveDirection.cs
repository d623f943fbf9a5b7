/*
 * Gives MoveEvent its direction; the default value is Left, not None.
 */
namespace Platform;

public enum MoveDirection
{
    Left,
    Up,
    Right,
    Down,
    None,
}
