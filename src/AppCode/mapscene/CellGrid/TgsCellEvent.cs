namespace GameEngine.SceneNS;

/// <summary>Hears what the pointer does on a cell of the map.</summary>
public delegate void TgsCellEvent(int row, int col);
