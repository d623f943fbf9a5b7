namespace GameEngine.GameData;

/// <summary>The parameters of a record type, grouped by value type. A record stores its values in the same order.</summary>
public sealed class ToolUIInfo
{
    public List<DataParamInfo> param_int_list = [];
    public List<DataParamInfo> param_string_list = [];
    public List<DataParamInfo> param_data_list = [];
}
