namespace GameEngine.SceneNS;

/// <summary>How many resource points a state has, in all, of each level and of each kind.</summary>
/// <param name="lv_cnts">Begins with level 1.</param>
/// <param name="type_cnts">Begins with kind 0.</param>
public readonly record struct StateResInfo(int total_cnt, int[] lv_cnts, int[] type_cnts);
