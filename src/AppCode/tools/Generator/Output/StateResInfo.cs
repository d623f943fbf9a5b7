namespace GameEngine.SceneNS;

/// <summary>The number of resource points in a state, in total, by level and by type.</summary>
/// <param name="lv_cnts">The first entry is for level 1.</param>
/// <param name="type_cnts">The first entry is for type 0.</param>
public readonly record struct StateResInfo(int total_cnt, int[] lv_cnts, int[] type_cnts);
