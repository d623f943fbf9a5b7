namespace GameEngine.SceneNS;

/// <summary>Called with the resource points of a block that enters the view.</summary>
/// <param name="res_info_list">
/// RC index, type and level of the resource point on each cell, row by row; zeros if the cell has none. The array is reused.
/// </param>
[LuaVisible]
public delegate void GridResDataPush(int row, int col, Vector3[] res_info_list);
