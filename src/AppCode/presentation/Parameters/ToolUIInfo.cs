namespace GameEngine.GameData;

/// <summary>The parameters of a kind of record by what they hold: a record's values stand in the same order.</summary>
public sealed class ToolUIInfo
{
    public List<DataParamInfo> param_int_list = [];
    public List<DataParamInfo> param_string_list = [];
    public List<DataParamInfo> param_data_list = [];
}
