namespace GameEngine.SceneNS;

/// <summary>Tells the resource points of a block that came into view.</summary>
/// <param name="res_info_list">
/// RC index, kind and level for each of its cells, row by row; zeros for a cell without one. Overwritten by the next call.
/// </param>
[LuaVisible]
public delegate void GridResDataPush(int row, int col, Vector3[] res_info_list);
