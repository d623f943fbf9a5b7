namespace GameEngine.SceneNS;

/// <summary>
/// Tells that something came into view or left it: a block by its row and column, a city by its configuration id and cell.
/// </summary>
[LuaVisible]
public delegate void GridObjChangeFunc(int first, int second);
