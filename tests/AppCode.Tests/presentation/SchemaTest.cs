using AppCode.Tests.resources;
using GameEngine.GameData;

namespace AppCode.Tests.presentation;

/// <summary>
/// Base of tests with a small schema for stories and guides: a speech with speaker, text and place, and a walk with a path.
/// </summary>
public abstract class SchemaTest : ResTest
{
    protected const string Schema = """
        <SkillData version="3">
          <DataInfo><!-- shared --><DataParam param_name="delay" param_type="0" default_value="5" /></DataInfo>
          <SubData>
            <SubType type_name="speech" code="7" lua_code="say">
              <DataParam param_name="speaker" param_type="2" show_array="a,b,c" default_value="2" />
              <DataParam param_name="text" param_type="3" default_value="hello" />
              <DataParam param_name="place" param_type="150" />
              <DataParam param_name="speed" param_type="0" default_value="9" check_param="speaker" check_show_value="1,2" check_show_name="pace" />
            </SubType>
            <SubType type_name="place" code="150"><DataParam param_name="cell" param_type="6" int_array="1,2,?" /></SubType>
          </SubData>
        </SkillData>
        """;

    protected SchemaTest()
    {
        var path = Path.Combine(Package, "schema");
        Helper = new ToolConfigHelper { config_name_array = [path, path] };
        File.WriteAllText(path + ".xml", Schema);
        File.WriteAllText(path + "_1.xml", Schema.Replace("version=\"3\"", "version=\"1\""));
    }

    private protected ToolConfigHelper Helper { get; }

    /// <summary>A speech of speaker "b", with a nested place.</summary>
    private protected static ParamDataBase MakeSpeech() => new()
    {
        param_type = 7,
        param_int_num = 2,
        param_int_array = [1, -1],
        param_string_num = 1,
        param_string_array = ["欢迎"],
        param_data_num = 1,
        param_data_array = [new ParamDataBase { param_type = 150, param_int_num = 1, param_int_array = [3004] }],
    };
}
