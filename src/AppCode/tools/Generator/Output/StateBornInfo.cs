namespace GameEngine.SceneNS;

/// <summary>The number of starting positions in a state, in total and for each part of the state.</summary>
public readonly record struct StateBornInfo(int total_cnt, int[] sub_cnts);
