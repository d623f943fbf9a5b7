namespace GameEngine.SceneNS;

/// <summary>What the generator makes for one state.</summary>
public sealed class StateGenerateInfo(byte state_id)
{
    public readonly byte state_id = state_id;

    public readonly WeightTable weight_info_dic = new();

    /// <summary>The first places of players as RC indices, in the order in which they were placed.</summary>
    public readonly List<int> player_point_list = [];

    /// <summary>In the order in which they were placed.</summary>
    public readonly List<ResInfo> res_point_list = [];

    /// <summary>The free cells, the lightest first.</summary>
    internal WeightOrder GetSortList() => new(weight_info_dic.Weights);
}
