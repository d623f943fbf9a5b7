namespace GameEngine.GameData;

/// <summary>One parameter in a schema: its kind, its default, its choices, and when an editor shows it.</summary>
public sealed class DataParamInfo
{
    internal const int Choice = 2;
    internal const int Pair = 6;

    /// <summary>From here on the kind is the code of the record that the parameter holds.</summary>
    internal const int FirstRecord = 100;

    public int order;

    /// <summary>Also the name of its element in the records' files.</summary>
    public string param_name = "";
    public string lua_code = "";
    public int param_type;

    /// <summary>The names of the choices.</summary>
    public string[]? show_array;

    /// <summary>Whether the choices have values of their own instead of 0, 1, 2.</summary>
    public bool use_int_array;
    public int[]? int_array;
    public string default_value = "";

    /// <summary>Whether another parameter decides if this one is shown.</summary>
    public bool need_check;
    public string check_param = "";

    /// <summary>The place of that parameter among the whole numbers, once it was looked for; -1 before.</summary>
    public int check_param_order = -1;
    public bool use_check_show_name;
    public string[]? check_show_name;
    public string[]? check_show_value;
    public bool disable_edit;

    internal bool IsNumber => param_type is 0 or 1 or Choice or 5 or Pair or 7;

    internal bool IsText => param_type is 3 or 4;

    internal bool IsRecord => param_type >= FirstRecord;
}
