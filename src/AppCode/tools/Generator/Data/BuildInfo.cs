namespace GameEngine.SceneNS;

/// <summary>A building of the map. Its subtype starts at 0.</summary>
public readonly record struct BuildInfo(int rc_index, byte main_type, byte sub_type, byte level);
