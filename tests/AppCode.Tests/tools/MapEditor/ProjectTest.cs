using GameEngine.SceneNS;

namespace AppCode.Tests.tools.MapEditor;

/// <summary>Base of tests that work in a project folder, next to the server's files.</summary>
public abstract class ProjectTest : lua.ScriptTest
{
    private protected const string Maps = "Assets/Resources/Data/GridScene/";
    private protected const string Modules = "Assets/Lua/Config/";
    private protected const string Server = "../Server/apps/大地图服务端配置/";

    private readonly string _workingFolder = Environment.CurrentDirectory;

    protected ProjectTest()
    {
        var project = Path.Combine(Engine.Current.Folders.Persistent, "project");
        Directory.CreateDirectory(Path.Combine(project, Maps));
        Directory.CreateDirectory(Path.Combine(project, Modules));
        Environment.CurrentDirectory = project;
        Package["BaseDataUtil.lua"] = "function MakeConst(values) return values end";
        Run("MainLua = { RemoveRequired = function(name) package.loaded[name] = nil end }");
    }

    public override void Dispose()
    {
        Environment.CurrentDirectory = _workingFolder;
        base.Dispose();
    }

    /// <summary>Adds granaries to the game's tables, by id and name. Their cell index is the id × 1000 + 1.</summary>
    private protected static void SetGranaries(string names)
    {
        GNpcGranaryLuaHelper._is_init = false;
        Run($$"""
            GridSceneMgr = { GetNpcBarnConfig = function()
              local rows = {}
              for id, name in pairs({ {{names}} }) do
                rows[id] = { barn_name = name, barn_lv = 1, state_id = 1, sub_state = 1, center_rc = id * 1000 + 1 }
              end
              return rows
            end }
            """);
    }

    /// <summary>Runs a generated module like the game does, and returns one of its values.</summary>
    private protected object? RunModule(string name, string value)
    {
        Package[name + ".lua"] = File.ReadAllText($"{Modules}{name}.lua");
        return Run($"require('{name}') return {name}.{value}");
    }

    /// <summary>The lines of a file, which must end with a line break.</summary>
    private protected static string[] LinesOf(string path)
    {
        var text = File.ReadAllText(path);
        Assert.True(text == "" || text.EndsWith(Environment.NewLine));
        return [.. text.Split(Environment.NewLine).SkipLast(1)];
    }
}
