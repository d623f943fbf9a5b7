namespace GameEngine.GameData;

/// <summary>A parameter in a schema: its type, default value and choices, and when the story and guide editors show it.</summary>
public sealed class DataParamInfo
{
    internal const int ChoiceType = 2;
    internal const int PairType = 6;

    /// <summary>Parameter types from this value on are codes of record types. Such a parameter contains a record of that type.</summary>
    internal const int FirstRecordType = 100;

    public int order;

    /// <summary>Also the name of the parameter's XML element.</summary>
    public string param_name = "";

    public string lua_code = "";
    public int param_type;

    /// <summary>Names of the choices.</summary>
    public string[]? show_array;

    /// <summary>Whether the choices have the values in <see cref="int_array"/> instead of 0, 1, 2 and so on.</summary>
    public bool use_int_array;

    public int[]? int_array;
    public string default_value = "";

    /// <summary>Whether another parameter determines if this one is shown.</summary>
    public bool need_check;
    public string check_param = "";

    /// <summary>Index of <see cref="check_param"/> among the integer parameters, or -1 until it has been found.</summary>
    public int check_param_order = -1;

    public bool use_check_show_name;
    public string[]? check_show_name;
    public string[]? check_show_value;
    public bool disable_edit;

    /// <summary>Whether the value is stored as an integer, like the index of a choice.</summary>
    internal bool IsInteger => param_type is 0 or 1 or ChoiceType or 5 or PairType or 7;

    internal bool IsText => param_type is 3 or 4;

    internal bool IsRecord => param_type >= FirstRecordType;
}
