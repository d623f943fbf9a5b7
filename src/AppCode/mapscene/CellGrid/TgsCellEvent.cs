namespace GameEngine.SceneNS;

/// <summary>Called with the cell of the map where a pointer event happened.</summary>
public delegate void TgsCellEvent(int row, int col);
