namespace GameEngine.GameData;

/// <summary>A schema: the kinds of records that stories or guides hold, and their parameters.</summary>
public sealed class ToolConfigInfo
{
    public int config_type;
    public int version;

    /// <summary>The parameters that all kinds share.</summary>
    public List<DataParamInfo> data_param_list = [];

    /// <summary>None until a file was read.</summary>
    public ToolUIInfo? data_toolui_info;

    /// <summary>The kinds by their code, in the file's order.</summary>
    public OrderedDictionary<int, SubDataInfo> sub_data_dic = [];

    /// <summary>The kinds that an editor offers.</summary>
    public int[]? sub_code_array;
    public string[]? sub_name_array;

    /// <summary>The parameters of a kind; none for one that is not here.</summary>
    internal ToolUIInfo? GetParameters(int param_type)
    {
        if (param_type == ParamDataBase.BaseType)
            return data_toolui_info;
        return sub_data_dic.TryGetValue(param_type, out var kind) ? kind.param_toolui_info : null;
    }
}
