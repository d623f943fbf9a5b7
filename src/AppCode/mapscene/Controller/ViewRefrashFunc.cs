namespace GameEngine.SceneNS;

/// <summary>Called with the window of cells in view. The end row and column are exclusive.</summary>
[LuaVisible]
public delegate void ViewRefrashFunc(int start_row, int start_col, int end_row, int end_col);
