namespace AppCode.Tests.tools.MapEditor;

/// <summary>Base of tests that work in the folder of a project, beside which the server's files lie.</summary>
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
    }

    public override void Dispose()
    {
        Environment.CurrentDirectory = _workingFolder;
        base.Dispose();
    }

    /// <summary>The lines of a file, whose last one has its end, too.</summary>
    private protected static string[] LinesOf(string path)
    {
        var text = File.ReadAllText(path);
        Assert.True(text == "" || text.EndsWith(Environment.NewLine));
        return [.. text.Split(Environment.NewLine).SkipLast(1)];
    }
}
