namespace GameEngine.SceneNS;

/// <summary>How many first places of players a state has, in all and in each of its parts.</summary>
public readonly record struct StateBornInfo(int total_cnt, int[] sub_cnts);
