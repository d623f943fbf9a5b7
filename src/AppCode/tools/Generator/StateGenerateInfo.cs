namespace GameEngine.SceneNS;

/// <summary>The generated data of one state.</summary>
public sealed class StateGenerateInfo(byte state_id)
{
    public readonly byte state_id = state_id;

    public readonly WeightTable weight_info_dic = new();

    /// <summary>The players' starting positions as RC indices, in the order in which they were placed.</summary>
    public readonly List<int> player_point_list = [];

    /// <summary>Resource points in the order in which they were placed.</summary>
    public readonly List<ResInfo> res_point_list = [];

    /// <summary>Sorts the free cells by weight, starting with the lowest.</summary>
    internal WeightRanking GetSortList() => new(weight_info_dic.Weights);
}
