namespace GameEngine.SceneNS;

/// <summary>
/// Called when a block or city enters or leaves the view, with the block's row and column or the city's configuration ID and cell.
/// </summary>
[LuaVisible]
public delegate void GridObjChangeFunc(int first, int second);
