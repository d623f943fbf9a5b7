using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace ContentBuilder.Tests;

public sealed partial class BuildTests
{
    [Fact]
    public void Edit_MistakeInAClonedProject_EndsBeforeAnythingIsLost()
    {
        var project = MakeProject();

        // Version control keeps no empty folders.
        Directory.Delete(Path.Combine(project, "Assets/Lua"), recursive: true);
        var script = Path.Combine(_root, "copy.cs");
        File.WriteAllText(script, """
            using (var forgotten = new MapEditor())
                forgotten.Map.AddRoad(new(100, 10), new(100, 190));

            using var editor = new MapEditor();
            editor.Map.AddRoad(new(100, 10), new(100, 190));
            try
            {
                editor.CopyTo(8);
            }
            catch (MapException early)
            {
                Console.WriteLine(early.Message);
            }

            editor.Save();
            editor.CopyTo(8, more: 25);
            editor.Save();
            """);

        var (code, output) = Edit(script, project);
        Assert.StartsWith("Map 0 was changed, but not saved: editor.Save() does it.\nMap 0 has changes that its copy would lack", output);
        Assert.EndsWith("Map 8 was not made. Nothing was changed.\n", output);
        Assert.Equal(1, code);

        var maps = Path.Combine(project, "Assets/Resources/Data/GridScene");
        const string bridge = "1_259_0_3";
        Assert.Contains(bridge, File.ReadAllText(Path.Combine(maps, "GridSceneXMLData_Render.xml")));

        foreach (var part in new[] { "Res", "Logic" })
        {
            var lost = Path.Combine(maps, $"GridSceneXMLData_{part}.xml");
            File.Delete(lost);
            var left = ReadFiles(maps);
            Assert.Equal((1, $"{lost} is missing. Nothing was changed.\n"), Edit(script, project));
            Assert.Equal(left, ReadFiles(maps));
        }
    }

    [Fact]
    public void Edit_CitiesTakenAwayAndPaintOffTheMap_LeavesFilesThatAgree()
    {
        var script = Path.Combine(_root, "change.cs");
        File.WriteAllText(script, """
            using (var editor = new MapEditor())
            {
                editor.Map.SetNpcCityPos(1, GridSceneDefine.GetDataIDByRC(90, 90));
                editor.Map.SetNpcCityPos(2, GridSceneDefine.GetDataIDByRC(90, 110));
                editor.Save();
                editor.Map.grid_npccity_dic.Clear();
                editor.Map.SetNpcCityPos(2, GridSceneDefine.GetDataIDByRC(110, 90));
                editor.Paint(-1, 5, (_, _) => Ground.Sand);
                editor.Paint(5, 3005, (_, _) => Ground.Sand);
                editor.Save();
            }

            // It is read from the editor's files, and tells when the game's differ.
            using var again = new MapEditor();
            """);

        var (code, output) = Edit(script, MakeProject());

        Assert.EndsWith("\nOff the map: squares of road 0, objects 0, painted squares 2\n", output);
        Assert.Equal(0, code);
    }

    [Fact]
    public void Edit_NewMap_IsLookedAtLikeTheGamesOwn()
    {
        var script = Path.Combine(_root, "new.cs");
        File.WriteAllText(script, """
            GridSceneCameraData own;
            using (var editor = new MapEditor())
                own = editor.Map.camera_data;

            using var fresh = new MapEditor(map: 7, size: 100);
            Console.WriteLine(fresh.Map.camera_data.Equals(own));
            """);

        Assert.StartsWith("True\n", Edit(script, MakeProject()).Output);
    }

    /// <summary>A project with a small map, and a package whose scripts are enough for the editor.</summary>
    private string MakeProject()
    {
        Write("Lua/GameScript/MainLua.lua", "GridSceneLegionMgr = { UpdateRenderView = function() end }");
        Assert.Equal((0, ""), Build());
        Write("Data/GridScene/GridSceneParamData.map", """{ "seed": 3, "size": 200, "sketch": ["~~~~~~~~", "~~....~~", "~..^^..~", "~~~~~~~~"] }""");
        var project = Path.Combine(_root, "project");
        Assert.Equal((0, ""), Build(Game, "--project", project));
        return project;
    }

    private static Dictionary<string, string> ReadFiles(string folder) =>
        Directory.GetFiles(folder).ToDictionary(static file => file, static file => Convert.ToBase64String(File.ReadAllBytes(file)));

    /// <summary>Runs a designer's file with the built package.</summary>
    private (int Code, string Output) Edit(string script, string project, [CallerFilePath] string here = "")
    {
        // The compiler may live on, and would keep a pipe open.
        var output = Path.Combine(_root, "output.txt");
        var edit = Path.Combine(Path.GetDirectoryName(here)!, "../../edit");
        var start = new ProcessStartInfo("sh", ["-c", "exec \"$@\" >\"$0\" 2>&1", output, edit, script, project]);
        start.Environment["VORHAL_PACKAGE"] = Package;
        using var run = Process.Start(start)!;
        run.WaitForExit();
        return (run.ExitCode, File.ReadAllText(output));
    }
}
