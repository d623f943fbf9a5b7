namespace GameEngine.SceneNS;

/// <summary>A sight that designers can paint.</summary>
public sealed record GMapStateLuaData(int id, string? desc);
