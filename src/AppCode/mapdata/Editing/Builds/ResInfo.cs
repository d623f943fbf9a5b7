namespace GameEngine.SceneNS;

/// <summary>A generated resource point. Its type starts at 0.</summary>
public readonly record struct ResInfo(int rc_index, byte res_type, byte res_lv);
