namespace GameEngine.GameData;

/// <summary>A schema: the record types of stories or guides, and their parameters.</summary>
public sealed class ToolConfigInfo
{
    public int config_type;
    public int version;

    /// <summary>The parameters that all types have in common.</summary>
    public List<DataParamInfo> data_param_list = [];

    /// <summary>Null until a file has been read.</summary>
    public ToolUIInfo? data_toolui_info;

    /// <summary>The record types by their code, in the file's order.</summary>
    public OrderedDictionary<int, SubDataInfo> sub_data_dic = [];

    /// <summary>Codes of the record types that the story and guide editors offer.</summary>
    public int[]? sub_code_array;

    /// <summary>Names of the record types that the story and guide editors offer.</summary>
    public string[]? sub_name_array;

    /// <summary>Returns the parameters of a record type, or null if the type is unknown.</summary>
    internal ToolUIInfo? GetParameters(int recordType)
    {
        if (recordType == ParamDataBase.BaseType)
            return data_toolui_info;
        return sub_data_dic.TryGetValue(recordType, out var kind) ? kind.param_toolui_info : null;
    }
}
