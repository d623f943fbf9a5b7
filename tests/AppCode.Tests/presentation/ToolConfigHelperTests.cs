using GameEngine.GameData;

namespace AppCode.Tests.presentation;

public sealed class ToolConfigHelperTests : SchemaTest
{
    [Fact]
    public void LoadConfig_ReadsSchema_AndCachesIt()
    {
        var schema = Helper.LoadConfig(ConfigType.Story, 0);
        Assert.Same(schema, Helper.GetCurConfigInfo(ConfigType.Story, 0));
        Assert.Same(schema, Helper.GetCurConfigInfo(ConfigType.Story, 3));
        Assert.Null(Helper.GetCurConfigInfo(ConfigType.Story, 2));
        Assert.Equal([7], schema.sub_code_array!);
        Assert.Equal([0, 1, 2], schema.sub_data_dic[7].param_info_list[0].int_array!);
        Assert.Equal([0, 10], schema.sub_data_dic[150].param_info_list[0].int_array!);
        Assert.Equal(["pace", "speed"], schema.sub_data_dic[7].param_info_list[3].check_show_name!);

        var saved = File.ReadAllText(Helper.SaveConfig(schema, save_to_default: false));
        Helper.SaveConfig(Helper.LoadConfig(ConfigType.Story, 3), save_to_default: false);
        Assert.Equal(saved, File.ReadAllText(Helper.config_name_array[1] + "_3.xml"));
        Assert.Contains("""<DataParam param_name="speaker" param_type="2" lua_code="" show_array="a,b,c" default_value="2" />""", saved);

        File.WriteAllText(Helper.config_name_array[1] + "_4.xml", Schema.Replace("1,2,?", "3,8"));
        Assert.Equal([3, 8], Helper.LoadConfig(ConfigType.Story, 4).sub_data_dic[150].param_info_list[0].int_array!);
    }

    [Fact]
    public void LoadConfig_HandlesMissingAndDamagedSchemas()
    {
        Helper.config_name_array[0] = Path.Combine(Package, "none");
        var empty = Helper.LoadConfig(ConfigType.Guide, 0);
        Assert.Equal((1, null), (empty.version, empty.data_toolui_info));

        File.WriteAllText(Helper.config_name_array[1] + "_4.xml", "<SkillData version=\"four\" />");
        Assert.ThrowsAny<Exception>(() => Helper.LoadConfig(ConfigType.Story, 4));
        Assert.Null(Helper.GetCurConfigInfo(ConfigType.Story, 4));
    }

    [Fact]
    public void InitParamAndSetParamData_FillRecords()
    {
        var record = new ParamDataBase();
        Helper.InitParam(7, record, ConfigType.Story);
        Assert.Equal([2, 9], record.param_int_array!);
        Assert.Equal([0], record.param_data_array![0]!.param_int_array!);

        Helper.SetParamData(ConfigType.Story, 7, "speed", record, 4);
        Helper.SetParamData(ConfigType.Story, 7, "text", record, "go");
        var kind = Helper.GetCurConfigInfo(ConfigType.Story, 0)!.sub_data_dic[7];
        Assert.False(Helper.InitParam(Helper.GetCurConfigInfo(ConfigType.Story, 0)!, kind.param_toolui_info, record));
        Assert.Equal(4, Helper.GetParamDataIntValue(ConfigType.Story, 7, "speed", record));
        Assert.Equal("go", Helper.GetParamDataStrValue(ConfigType.Story, 7, "text", record));
        Assert.Equal("err", Helper.GetParamDataStrValue(ConfigType.Story, 7, "speed", record));
        Assert.True(HasLogged("无法找到对应的数据1:7 speed"));

        // Nested records lose their values. A record can also be reduced to the shared parameters.
        Helper.InitDataParam(Helper.GetCurConfigInfo(ConfigType.Story, 0)!, kind.param_toolui_info, record);
        Assert.Equal((150, null), (record.param_data_array![0]!.param_type, record.param_data_array[0]!.param_int_array));
        var simple = new ParamDataSimple();
        Helper.InitParamSimple(Helper.GetCurConfigInfo(ConfigType.Story, 0)!, kind.param_toolui_info, simple);
        Assert.Equal([2, 9], simple.param_int_array!);
        Assert.Equal(["hello"], simple.param_string_array!);
        Helper.InitParamBase(record, ConfigType.Story);
        Assert.Equal((-1, 5, 0), (record.param_type, record.param_int_array![0], record.param_data_num));
    }

    [Fact]
    public void RecursiveRecordType_IsFilledOnlyOnce()
    {
        File.WriteAllText(Helper.config_name_array[1] + ".xml", """
            <SkillData version="1"><SubData><SubType type_name="any of" code="100">
              <DataParam param_name="count" param_type="0" default_value="2" /><DataParam param_name="first" param_type="100" />
            </SubType></SubData></SkillData>
            """);
        Helper.LoadConfig(ConfigType.Story, 0);
        var record = new ParamDataBase();
        Helper.InitParam(100, record, ConfigType.Story);
        var inner = record.param_data_array![0]!;
        Assert.Equal((2, 100), (inner.param_int_array![0], inner.param_data_array![0]!.param_type));
    }

    [Theory]
    [InlineData(0, false, "speed")]
    [InlineData(1, true, "pace")]
    [InlineData(2, true, "speed")]
    public void ParameterVisibility_DependsOnAnotherValue(int speaker, bool isShown, string name)
    {
        var kind = Helper.LoadConfig(ConfigType.Story, 0).sub_data_dic[7];
        var record = MakeSpeech();
        record.param_int_array![0] = speaker;
        Assert.Equal(isShown, Helper.ParamShowCheck(kind.param_info_list, kind.param_toolui_info, record, kind.param_info_list[3], out var shown));
        Assert.Equal(name, shown);
    }
}
