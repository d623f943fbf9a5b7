namespace GameEngine.GameData;

/// <summary>A record without nested records.</summary>
public sealed class ParamDataSimple
{
    public int param_type = ParamDataBase.BaseType;
    public int param_int_num;
    public int[]? param_int_array;
    public int param_string_num;
    public string[]? param_string_array;
}
