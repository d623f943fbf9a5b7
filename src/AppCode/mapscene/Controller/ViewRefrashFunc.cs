namespace GameEngine.SceneNS;

/// <summary>Tells the window of cells that is in view; the ends are exclusive.</summary>
[LuaVisible]
public delegate void ViewRefrashFunc(int start_row, int start_col, int end_row, int end_col);
