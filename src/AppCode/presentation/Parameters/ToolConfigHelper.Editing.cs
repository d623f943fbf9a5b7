using GameEngine.Utils;

namespace GameEngine.GameData;

// Functions for the story and guide editors.
public sealed partial class ToolConfigHelper
{
    private const string ActionFile = "anim/anim";
    private const string ActionTable = "anim.Config";

    public int cur_select_model;

    /// <summary>
    /// IDs of the actions that the scripts define, in ascending order. They are the same for every model. Null if the scripts' table is
    /// missing.
    /// </summary>
    public int[]? cur_model_act_id_array;

    /// <summary>Names of the actions, in the same order.</summary>
    public string[]? cur_model_act_name_array;

    /// <summary>Changes a record to the base type, which only has the parameters common to all records.</summary>
    public void InitParamBase(ParamDataBase base_data, ConfigType config_type)
    {
        base_data.param_type = ParamDataBase.BaseType;
        if (GetCurConfigInfo(config_type, 0) is { data_toolui_info: { } parameters } schema)
            InitParam(schema, parameters, base_data);
    }

    /// <summary>
    /// Changes the type of a record. Resets its values to the defaults, unless the type is unknown or the record already has the right
    /// number of values.
    /// </summary>
    public void InitParam(int sub_type, ParamDataBase base_data, ConfigType config_type)
    {
        base_data.param_type = sub_type;
        if (GetCurConfigInfo(config_type, 0) is { } schema && schema.sub_data_dic.TryGetValue(sub_type, out var kind))
            InitParam(schema, kind.param_toolui_info, base_data);
        else
            GameLogger.Error("无法找到对应的数据");
    }

    /// <summary>
    /// Sets the default values of a record. Returns false and changes nothing if the record already has the right number of values.
    /// </summary>
    public bool InitParam(ToolConfigInfo config_info, ToolUIInfo toolui_info, ParamDataBase base_data) =>
        InitParam(config_info, toolui_info, base_data, []);

    /// <param name="enclosingTypes">Types of the enclosing records. Prevents an endless recursion if a type contains itself.</param>
    private bool InitParam(ToolConfigInfo config_info, ToolUIInfo toolui_info, ParamDataBase base_data, HashSet<int> enclosingTypes)
    {
        if (base_data.param_int_num == toolui_info.param_int_list.Count
            && base_data.param_string_num == toolui_info.param_string_list.Count
            && base_data.param_data_num == toolui_info.param_data_list.Count)
            return false;

        base_data.param_int_num = toolui_info.param_int_list.Count;
        base_data.param_int_array = CreateValues(toolui_info.param_int_list, getDefaultValueInt);
        base_data.param_string_num = toolui_info.param_string_list.Count;
        base_data.param_string_array = CreateValues(toolui_info.param_string_list, static parameter => parameter.default_value);
        base_data.param_data_num = toolui_info.param_data_list.Count;
        base_data.param_data_array = CreateValues(toolui_info.param_data_list, parameter =>
        {
            var data = CreateEmptyRecord(config_info, parameter);
            if (data.param_type != ParamDataBase.BaseType && enclosingTypes.Add(data.param_type))
            {
                InitParam(config_info, config_info.sub_data_dic[data.param_type].param_toolui_info, data, enclosingTypes);
                enclosingTypes.Remove(data.param_type);
            }

            return data;
        });
        return true;
    }

    /// <summary>Replaces all nested records with empty ones. Their array must already have the right length.</summary>
    public void InitDataParam(ToolConfigInfo config_info, ToolUIInfo toolui_info, ParamDataBase base_data)
    {
        if (base_data.param_data_num <= 0)
        {
            base_data.param_data_array = null;
            return;
        }

        for (var i = 0; i < toolui_info.param_data_list.Count; i++)
            base_data.param_data_array![i] = CreateEmptyRecord(config_info, toolui_info.param_data_list[i]);
    }

    public void InitParamSimple(ToolConfigInfo config_info, ToolUIInfo toolui_info, ParamDataSimple base_data)
    {
        if (base_data.param_int_num == toolui_info.param_int_list.Count
            && base_data.param_string_num == toolui_info.param_string_list.Count)
            return;

        base_data.param_int_num = toolui_info.param_int_list.Count;
        base_data.param_int_array = CreateValues(toolui_info.param_int_list, getDefaultValueInt);
        base_data.param_string_num = toolui_info.param_string_list.Count;
        base_data.param_string_array = CreateValues(toolui_info.param_string_list, static parameter => parameter.default_value);
    }

    /// <summary>Returns 0 if the parameter doesn't exist.</summary>
    public int GetParamDataIntValue(ConfigType config_type, int sub_type, string param_name, ParamDataBase base_data) =>
        IndexOf(config_type, sub_type, param_name, static kind => kind.param_int_list) is >= 0 and var index
            ? base_data.param_int_array![index]
            : 0;

    /// <summary>Returns "err" if the parameter doesn't exist.</summary>
    public string GetParamDataStrValue(ConfigType config_type, int sub_type, string param_name, ParamDataBase base_data) =>
        IndexOf(config_type, sub_type, param_name, static kind => kind.param_string_list) is >= 0 and var index
            ? base_data.param_string_array![index]
            : "err";

    public void SetParamData(ConfigType config_type, int sub_type, string param_name, ParamDataBase base_data, int iValue)
    {
        if (IndexOf(config_type, sub_type, param_name, static kind => kind.param_int_list) is >= 0 and var index)
            base_data.param_int_array![index] = iValue;
    }

    public void SetParamData(ConfigType config_type, int sub_type, string param_name, ParamDataBase base_data, string sValue)
    {
        if (IndexOf(config_type, sub_type, param_name, static kind => kind.param_string_list) is >= 0 and var index)
            base_data.param_string_array![index] = sValue;
    }

    /// <summary>Returns whether an editor shows a parameter of this record, and under which name.</summary>
    /// <param name="param_list">Unused.</param>
    public bool ParamShowCheck(
        List<DataParamInfo> param_list, ToolUIInfo toolui_info, ParamDataBase base_data, DataParamInfo param_info, out string show_name) =>
        IsParameterShown(toolui_info, base_data.param_int_array, param_info, out show_name);

    /// <inheritdoc cref="ParamShowCheck"/>
    public bool ParamShowCheckSimple(
        List<DataParamInfo> param_list, ToolUIInfo toolui_info, ParamDataSimple base_data, DataParamInfo param_info, out string show_name) =>
        IsParameterShown(toolui_info, base_data.param_int_array, param_info, out show_name);

    /// <summary>Regroups the parameters of a type. Must be called after they have been edited.</summary>
    public void RegenSubDataToolUIInfo(ref SubDataInfo sub_info) =>
        sub_info.param_toolui_info = GroupParameters(sub_info.param_info_list);

    /// <summary>Selects a model, and reads the actions that the scripts define.</summary>
    public void SetCurSelectModel(int model_id)
    {
        cur_select_model = model_id;
        var scripts = LuaScriptMgr.Instance;
        scripts.Start(null);
        scripts.DoFile(ActionFile);
        using var table = scripts.GetLuaTable(ActionTable);
        var actions = table?.Pairs()
            .Select(static action => new ModelAction(DeterministicMath.Truncate((double)action.Key), (string)action.Value!))
            .OrderBy(static action => action.Id).ToArray();
        cur_model_act_id_array = actions?.Select(static action => action.Id).ToArray();
        cur_model_act_name_array = actions?.Select(static action => action.Name).ToArray();
    }

    /// <summary>
    /// Creates a record of the type that a parameter contains. If the type is unknown, the record only has the common parameters.
    /// </summary>
    private static ParamDataBase CreateEmptyRecord(ToolConfigInfo schema, DataParamInfo parameter) => new()
    {
        param_type = schema.sub_data_dic.ContainsKey(parameter.param_type) ? parameter.param_type : ParamDataBase.BaseType,
    };

    /// <summary>Returns the index of a parameter in its list. Logs an error and returns -1 if there is none.</summary>
    private int IndexOf(ConfigType config_type, int sub_type, string param_name, Func<ToolUIInfo, List<DataParamInfo>> getList)
    {
        if (GetCurConfigInfo(config_type, 0) is not { } schema || !schema.sub_data_dic.TryGetValue(sub_type, out var kind))
        {
            GameLogger.Error("无法找到对应的数据2:{0} {1}", sub_type, param_name);
            return -1;
        }

        var index = getList(kind.param_toolui_info).FindIndex(parameter => parameter.param_name == param_name);
        if (index < 0)
            GameLogger.Error("无法找到对应的数据1:{0} {1}", sub_type, param_name);
        return index;
    }

    private static bool IsParameterShown(ToolUIInfo parameters, int[]? values, DataParamInfo parameter, out string displayName)
    {
        displayName = parameter.param_name;
        if (!parameter.need_check)
            return true;

        if (parameter.check_param_order < 0)
            parameter.check_param_order = parameters.param_int_list.FindLastIndex(other => other.param_name == parameter.check_param);
        if (parameter.check_param_order < 0 || parameter.check_show_value is not { Length: > 0 } shownFor)
            return false;

        var value = values![parameter.check_param_order];
        var found = Array.FindIndex(shownFor, text => ParseInt(text) == value);
        if (found < 0)
            return false;

        displayName = parameter.check_show_name![found];
        return true;
    }

    private readonly record struct ModelAction(int Id, string Name);
}
