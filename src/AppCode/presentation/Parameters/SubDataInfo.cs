namespace GameEngine.GameData;

/// <summary>A type of record in a schema.</summary>
public struct SubDataInfo
{
    public string type_name;
    public int code;
    public string lua_code;
    public List<DataParamInfo> param_info_list;
    public ToolUIInfo param_toolui_info;
}
