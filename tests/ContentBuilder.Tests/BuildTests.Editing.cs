using System.Diagnostics;
using Artwork.Maps;
using GameEngine.SceneNS;

namespace ContentBuilder.Tests;

// Map designers' scripts, which edit a project that the builder has created.
public sealed partial class BuildTests
{
    [Fact]
    public void EditScript_StopsBeforeChangingFiles_WhenProjectIsIncomplete()
    {
        var project = MakeProject();

        // Git doesn't store empty folders.
        Directory.Delete(Path.Combine(project, "Assets/Lua"), recursive: true);
        var script = Path.Combine(_root, "copy.cs");
        File.WriteAllText(script, """
            using (var forgotten = new MapEditor())
                forgotten.Map.AddRoad(new(100, 10), new(100, 190));
            using (var forgotten = new MapEditor())
                forgotten.Map.SetNpcCityOwnRcByRange(1, 3);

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
        const string warning = "Map 0 has unsaved changes. To save them, call editor.Save().\n";
        Assert.StartsWith($"{warning}{warning}Map 0 has unsaved changes, which the copy would lack", output);
        Assert.EndsWith("Map 8 was not created. Nothing was changed.\n", output);
        Assert.Equal(1, code);

        var maps = Path.Combine(project, "Assets/Resources/Data/GridScene");
        const string bridge = "1_259_0_3";
        Assert.Contains(bridge, File.ReadAllText(Path.Combine(maps, "GridSceneXMLData_Render.xml")));

        foreach (var part in new[] { "Res", "Logic" })
        {
            var missingFile = Path.Combine(maps, $"GridSceneXMLData_{part}.xml");
            File.Delete(missingFile);
            var filesBefore = ReadFiles(maps);
            Assert.Equal((1, $"{missingFile} is missing. Nothing was changed.\n"), Edit(script, project));
            Assert.Equal(filesBefore, ReadFiles(maps));
        }
    }

    [Fact]
    public void EditScript_ReportsInvisibleObjects_AndLeavesConsistentFiles()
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
                editor.Map.AddGridObj(HexCoordinates.RCToWorld(90, 90), ObjectKind.Mountain, 32);
                editor.Map.AddGridObj(HexCoordinates.RCToWorld(90, 95), ObjectKind.Trees, 17);
                editor.Map.AddDetailObj(GridSceneDefine.GetDataIDByRC(90, 98), 0, 100, 0, 0, 0);
                editor.Paint(-1, 5, (_, _) => Ground.Sand);
                editor.Paint(5, 3005, (_, _) => Ground.Sand);
                editor.Save();
            }

            // The editor loads its own files. When it closes, it reports if the game's files differ from them.
            using var reopened = new MapEditor();
            """);

        var (code, output) = Edit(script, MakeProject());

        Assert.EndsWith("""

            There is no TreeKind 17, only 1 to 16. Objects that players won't see: 1, such as at row 90, column 95
            There is no DetailKind 0, only 1 to 9. Objects that players won't see: 1, such as at row 90, column 98
            Outside the map: 0 road squares, 0 objects, 2 painted squares

            """, output);
        Assert.Equal(0, code);
    }

    [Fact]
    public void EditScript_GivesNewMapTheDefaultCamera()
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

    [Fact]
    public void EditExamples_CreateMapWithPlayers_AndLargerMap()
    {
        var project = MakeProject();
        foreach (var (example, expected) in new[]
        {
            ("new-map", "Map 7, 200 x 200 cells; cities: 2, road squares: 30, resource points: 1. Saved in"),
            ("server-data", "State 1: space for 12 players\nState 1: "),
            ("larger-map", "Map 8, 300 x 300 cells; cities: 2, road squares: 30, resource points: 1. Saved in"),
        })
        {
            var (code, output) = Edit(Repository.Find($"tools/map-editor/examples/{example}.cs"), project);
            Assert.StartsWith(expected, output);
            Assert.Equal(0, code);
        }

        using var game = new TestGame();
        var map = new GridSceneData();
        var files = Path.Combine(project, "Assets/Resources/Data/GridScene/GridSceneParamData_");
        foreach (var (part, name) in new[] { "Render", "Logic" }.Index())
            Assert.True(map.ReadFullData(part, name, File.ReadAllBytes($"{files}{name}_7.bytes")));

        // Armies can only cross the river at the bridge. Lakes, mountains and cliffs are closed. Closed water is part 1 of state 0.
        Assert.Contains(map.grid_rcroad_dic.Values.SelectMany(static roads => roads.Values),
            static road => road.link_type == RoadShape.BridgeBit + road.sub_type);
        Assert.All(Enumerable.Range(110, 12), column => Assert.Equal(1, map.GetFullStateByRC(106, column) / 16));
        Assert.Contains(Enumerable.Range(110, 12), column => map.GetFullStateByRC(108, column) == 1);
        Assert.Equal(
            [1, 0, 0], new[] { (98, 121), (120, 108), (109, 101) }.Select(cell => (int)map.GetFullStateByRC(cell.Item1, cell.Item2)));
    }

    /// <summary>A project with a small map, and a package with the game's scripts.</summary>
    private string MakeProject()
    {
        Directory.CreateDirectory(Game);
        Directory.CreateSymbolicLink(Path.Combine(Game, "Lua"), Repository.Find("game/Lua"));
        Assert.Equal((0, ""), Build());
        Write("Data/GridScene/GridSceneParamData.map", """{ "seed": 3, "size": 200, "sketch": ["~~~~~~~~", "~~....~~", "~..^^..~", "~~~~~~~~"] }""");
        var project = Path.Combine(_root, "project");
        Assert.Equal((0, ""), Build(Game, "--project", project));
        return project;
    }

    private static Dictionary<string, string> ReadFiles(string folder) =>
        Directory.GetFiles(folder).ToDictionary(static file => file, static file => Convert.ToBase64String(File.ReadAllBytes(file)));

    /// <summary>Runs a designer's script with the built package.</summary>
    private (int Code, string Output) Edit(string script, string project)
    {
        // The compiler server may outlive the script, and would keep a pipe open.
        var output = Path.Combine(_root, "output.txt");
        var start = new ProcessStartInfo("sh", ["-c", "exec \"$@\" >\"$0\" 2>&1", output, Repository.Find("edit"), script, project]);
        start.Environment["VORHAL_PACKAGE"] = Package;
        using var run = Process.Start(start)!;
        run.WaitForExit();
        return (run.ExitCode, File.ReadAllText(output));
    }
}
