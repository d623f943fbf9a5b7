namespace GameEngine.SceneNS;

/// <summary>A resource point: its kind, which counts from 0 here and from 1 in the scripts, and its level.</summary>
public readonly record struct GridResInfo(byte sub_type, byte level);
