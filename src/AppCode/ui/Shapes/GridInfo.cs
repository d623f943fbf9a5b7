/// <summary>One cell of a grid of tiles.</summary>
/// <param name="x">The column, from 0.</param>
/// <param name="y">The row from below, from 0.</param>
/// <param name="_r">The tile's row in the texture, from 1.</param>
/// <param name="_c">The tile's column in the texture, from 1.</param>
/// <param name="_a">0 hides the tile.</param>
public readonly record struct GridInfo(int x, int y, int _r, int _c, int _a);
