namespace GameEngine.SceneNS;

/// <summary>The type and level of a resource point. The type starts at 0 here, but at 1 in scripts.</summary>
public readonly record struct GridResInfo(byte sub_type, byte level);
