/// <summary>A cell of a <see cref="GridImage"/>.</summary>
/// <param name="x">Column, starting at 0.</param>
/// <param name="y">Row from the bottom, starting at 0.</param>
/// <param name="_r">Row of the tile in the texture, starting at 1.</param>
/// <param name="_c">Column of the tile in the texture, starting at 1.</param>
/// <param name="_a">Opacity, 0 or 1.</param>
public readonly record struct GridInfo(int x, int y, int _r, int _c, int _a);
