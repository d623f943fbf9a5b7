namespace GameEngine.SceneNS;

/// <summary>A landmark that designers can paint on a map.</summary>
public sealed record GMapStateLuaData(int id, string? desc);
