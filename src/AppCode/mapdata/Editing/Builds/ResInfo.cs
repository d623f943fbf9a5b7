namespace GameEngine.SceneNS;

/// <summary>A resource point that was made for a cell. Its kind counts from 0.</summary>
public readonly record struct ResInfo(int rc_index, byte res_type, byte res_lv);
