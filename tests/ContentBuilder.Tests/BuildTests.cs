using System.Formats.Nrbf;
using System.IO.Compression;
using System.Reflection;
using System.Text;
using System.Text.Json;
using GameEngine.SceneNS;

namespace ContentBuilder.Tests;

/// <summary>Runs the builder like its command line.</summary>
public sealed partial class BuildTests : IDisposable
{
    private readonly string _root = Directory.CreateTempSubdirectory("content").FullName;

    private string Game => Path.Combine(_root, "game");

    private string Package => Path.Combine(_root, "package");

    public void Dispose() => Directory.Delete(_root, recursive: true);

    [Fact]
    public void Build_CreatesBundles_WithVersionListsAndDependencies()
    {
        Write("README.md", "for people");
        Write("plain.txt", "plain = 1");
        Write("Driver/Start.assetbundle/Start.txt", "go");
        Write("UI/Icons.atlas/ok.draw", """{ "drawing": "Frame", "width": 40, "height": 30 }""");
        Write("UI/Icons.atlas/same.link", "ok.draw");
        Write("UI/View.assetbundle/View.object", """{ "components": { "AssetList": { "list": ["UI/Icons:ok", "a"] } } }""");
        Write("UI/View.assetbundle/a.txt", "first");
        Write("UI/View.assetbundle/z.txt.link", "../../plain.txt");
        Write("UI/Walk.assetbundle/Walk.frames", """{ "texture": "UI/Icons:Icons" }""");
        Write("Lua/Game/Main.lua", "print(1)");
        Write("Lua/Game/Linked.lua.link", "../../plain.txt");
        Write("Lua/common/proto/a.proto", "message");

        Assert.Equal((0, ""), Build());

        Assert.Equal("plain = 1", File.ReadAllText(Path.Combine(Package, "plain.txt")));
        Assert.False(File.Exists(Path.Combine(Package, "README.md")));
        using var game = new TestGame();
        var icons = Open("UI/Icons");
        Assert.Equal(["Icons.png", "ok.sprite", "same.sprite"], icons.AssetNames);
        Assert.Equal(new Vector2(40, 30), icons.Load<Sprite>("same")!.Rect.Size);
        var view = Open("UI/View");
        Assert.Equal(["a.txt", "z.txt", "View.object"], view.AssetNames);
        Assert.Equal("plain = 1", view.Load<TextAsset>("z")!.Text);
        Assert.Same(icons.Load<Sprite>("ok"), view.Load<SceneObject>("View")!.GetComponent<AssetList>()!.list[0]);
        Assert.Equal("print(1)", Open("Data/Lua/luajitdata_x64").Load<TextAsset>("Main.lua")!.Text);
        Assert.Equal("plain = 1", Open("Data/Lua/luajitdata_x64").Load<TextAsset>("Linked.lua")!.Text);
        Assert.Equal("\u0001\0\0\0\u0014common/proto/a.proto\u0007\0\0\0message", MainText("Data/Lua/luaData"));

        Assert.Equal("UI/View.assetbundle: UI/Icons.assetbundle; UI/Walk.assetbundle: UI/Icons.assetbundle", ReadDependencies());
        var resources = MainText("themepark/slg/GameVersion").Split('\n');
        Assert.Equal("#version,1,0,0", resources[0]);
        var bytes = File.ReadAllBytes(Path.Combine(Package, "UI/View.assetbundle"));
        var md5 = Convert.ToHexStringLower(System.Security.Cryptography.MD5.HashData(bytes));
        Assert.Contains(resources, line => line.StartsWith($"UI/View.assetbundle,{md5},{bytes.Length},", StringComparison.Ordinal));
        Assert.DoesNotContain(resources, line => line.Contains("Driver/"));
        Assert.Equal(["Driver/Start.assetbundle", "themepark/slg/GameVersion.assetbundle"],
            File.ReadAllLines(Path.Combine(Package, "themepark/slg/DriverVersion.txt")).Select(line => line.Split(',')[0]));
    }

    [Fact]
    public void Build_Again_WritesOnlyChangedBundles_Reproducibly()
    {
        Write("A.assetbundle/a.txt", "one");
        Write("B.assetbundle/b.txt", "two");
        Build();
        var first = File.ReadAllBytes(Path.Combine(Package, "A.assetbundle"));
        var files = Directory.GetFiles(Package, "*", SearchOption.AllDirectories);
        foreach (var file in files)
            File.WriteAllText(file, "untouched");

        Assert.Equal((0, ""), Build());
        Assert.All(files, static file => Assert.Equal("untouched", File.ReadAllText(file)));

        // A different version of the builder may write other files, so everything is built again.
        var state = Package + ".state.json";
        File.WriteAllText(state, File.ReadAllText(state).Replace(typeof(BuildState).Module.ModuleVersionId.ToString(), "older"));
        Build();
        Assert.Equal(first, File.ReadAllBytes(Path.Combine(Package, "A.assetbundle")));

        File.Delete(Path.Combine(Package, "A.assetbundle"));
        Directory.Delete(Path.Combine(Game, "B.assetbundle"), recursive: true);
        Build();
        Assert.Equal(first, File.ReadAllBytes(Path.Combine(Package, "A.assetbundle")));
        Assert.False(File.Exists(Path.Combine(Package, "B.assetbundle")));
    }

    /// <summary>Players download files whose hash or revision has changed in the lists.</summary>
    [Fact]
    public void Build_ChangedSources_GetNewHashesAndRevisions()
    {
        Write("V.assetbundle/v.txt.link", "../plain.txt");
        Write("Lua/Linked.lua.link", "../plain.txt");
        var before = Change(1);
        Assert.Equal(9, before.Length);
        Assert.Empty(before.Intersect(Change(2)));

        string[] Change(int number)
        {
            Write("plain.txt", $"n = {number}");
            Write("Lua/words.txt", $"{number}");
            Assert.Equal((0, ""), Build());

            // Each line has a path, hash, size and revision. The list of dependencies doesn't change.
            using var game = new TestGame();
            var lines = MainText("themepark/slg/GameVersion").TrimEnd().Split('\n')[1..]
                .Append(File.ReadAllText(Path.Combine(Package, "themepark/slg/DriverVersion.txt")))
                .Select(static line => line.Split(','))
                .Where(static fields => !fields[0].Contains("DepList"));
            return [File.ReadAllText(Path.Combine(Package, "plain.txt")), .. lines.SelectMany(static fields => new[] { fields[1], fields[3] })];
        }
    }

    [Fact]
    public void Build_AtlasesAndSheets_ContainSpritesAtListedPositions()
    {
        var (red, blue) = (new Color32(255, 0, 0, 255), new Color32(0, 0, 255, 255));
        foreach (var folder in new[] { "Icons.atlas", "Batch.sheet" })
        {
            Write($"{folder}/red.png.json", """{ "border": [1, 2, 3, 4] }""");
            WriteImage($"{folder}/red.png", 20, red);
            WriteImage($"{folder}/blue.png", 5, blue);
        }

        Assert.Equal((0, ""), Build());
        using var game = new TestGame();
        var icons = Open("Icons");
        Assert.Equal(new Vector4(1, 2, 3, 4), icons.Load<Sprite>("red")!.Border);
        var sheet = Open("Batch");
        var texture = sheet.Load<Texture2D>("Sheet.png")!;
        using var frames = JsonDocument.Parse(sheet.Load<TextAsset>("Frames.json")!.Text);
        foreach (var (name, color) in new[] { ("red", red), ("blue", blue) })
        {
            var sprite = icons.Load<Sprite>(name)!;
            Assert.Equal(color, ColorAt(sprite.Texture, (int)sprite.Rect.x, (int)sprite.Rect.y));

            // The edge pixels are repeated outside the sprite so that its neighbors don't bleed in.
            Assert.Equal(color, ColorAt(sprite.Texture, (int)sprite.Rect.x - 1, (int)sprite.Rect.YMax));

            var frame = frames.RootElement.GetProperty("frames").GetProperty(name + ".png").GetProperty("frame");
            Assert.Equal(color, ColorAt(texture, frame.GetProperty("x").GetInt32(), texture.Height - 1 - frame.GetProperty("y").GetInt32()));
        }

        static Color32 ColorAt(Texture2D texture, int x, int y) => texture.Pixels[y * texture.Width + x];
    }

    [Fact]
    public void Build_DoesNotChangeFiles_OpenInRunningGame()
    {
        Write("A.assetbundle/a.txt", "one");
        Build();
        using var playing = File.OpenRead(Path.Combine(Package, "A.assetbundle"));
        var before = new byte[playing.Length];
        var after = new byte[playing.Length];
        playing.ReadExactly(before);

        Write("A.assetbundle/a.txt", "two");
        Build();
        playing.Position = 0;
        playing.ReadExactly(after);
        Assert.Equal(before, after);
        Assert.NotEqual(before, File.ReadAllBytes(Path.Combine(Package, "A.assetbundle")));
    }

    [Theory]
    [InlineData("V.assetbundle/V.object", """{ "components": { "Imag": {} } }""", "V.assetbundle/V.object: V, Imag: there is no component")]
    [InlineData("V.assetbundle/V.object", """{ "components": { "AssetList": { "list": ["Lost:x"] } } }""", "V.assetbundle/V.object: V, AssetList: there is no EngineObject Lost:x")]
    [InlineData("V.assetbundle/V.object", "{ ", "V.assetbundle/V.object: ")]
    [InlineData("V.assetbundle/V.scene", """[{ "nam": "x" }]""", "V.assetbundle/V.scene: ?, nam: an object has")]
    [InlineData("V.assetbundle/v.png", "no picture", "V.assetbundle/v.png: this is not a valid PNG or JPEG of at most 8192 x 8192 pixels")]
    [InlineData("A.atlas/a.draw", """{ "drawing": "Frame", "wide": 3 }""", "A.atlas/a.draw: ")]
    [InlineData("A.atlas/a.draw", """{ "drawing": "Icon", "path": "no" }""", "A.atlas/a.draw: ")]
    [InlineData("A.atlas/a.png", "no picture", "A.atlas/a.png: this is not a valid image")]
    [InlineData("A.atlas/a.draw", """{ "drawing": "Frame", "width": 99000, "height": 99000 }""", "A.atlas: its images need a texture of 131072 x 99004 pixels")]
    [InlineData("V.assetbundle/v.timeline", """[{ "name": "a", "type": "Tracker", "clips": [] }]""", "V.assetbundle/v.timeline: a: there is no track type Tracker")]
    [InlineData("V.assetbundle/v.timeline", """[{ "name": "a", "type": "StoryLuaTracker", "clips": [{ "start": 7, "end": 2 }] }]""", "V.assetbundle/v.timeline: a: the clip that starts at 7 ends at 2")]
    [InlineData("V.assetbundle/v.draw", """{ "drawing": "Icon", "path": "no" }""", "V.assetbundle/v.draw: ")]
    [InlineData("V.assetbundle/V.shader", "#include lost.glsl", "V.assetbundle/V.shader: there is no lost.glsl")]
    [InlineData("V.assetbundle/V.shader", "#float _A\n#fragment\nvoid main()\n{\n    pixel = vec4(_B);\n}", "V.assetbundle/V.shader: Shader V, line 5: ")]
    [InlineData("V.assetbundle/V.shader", "#queu 3000\n#fragment\nvoid main() { }", "V.assetbundle/V.shader: line 1: \"#queu 3000\" is not a directive")]
    [InlineData("V.assetbundle/v.material", """{ "shader": "Lit", "properties": { "_MainTex_ST": [1, 1, 0, 0], "_Colr": "#FF0000" } }""", "V.assetbundle/v.material: _Colr: the shader Lit has no such property")]
    [InlineData("V.assetbundle/v.wav", "no sound", "V.assetbundle/v.wav: this is not a WAV or Ogg Vorbis file")]
    [InlineData("V.assetbundle/v.draw", """{ "drawing": "Fram" }""", "V.assetbundle/v.draw: \"drawing\" must be one of ")]
    [InlineData("V.assetbundle/v.draw", """{ "drawing": "Icon", "color": "red" }""", "V.assetbundle/v.draw: color: a color is \"#RRGGBB\"")]
    [InlineData("V.assetbundle/v.clips", "[null]", "V.assetbundle/v.clips: [0]: null is not allowed")]
    [InlineData("V.assetbundle/x.txt.link", "/nowhere", "V.assetbundle/x.txt.link: there is no /nowhere")]
    [InlineData("Data/World.map", """{ "sketch": ["~~", "~"] }""", "Data/World.map: the sketch needs at least two rows of equal length")]
    [InlineData("Data/World.map", """{ "sketch": ["~O~", "~a."] }""", "Data/World.map: the sketch can only contain ~ . : ^ A o, but not \"Oa\"")]
    [InlineData("Data/World.map", """{ "sketch": ["..", ".."], "size": 40 }""", "Data/World.map: the land is too small for two cities")]
    [InlineData("Lua/b/same.lua", "", "Lua/b/same.lua: ")]
    [InlineData("Lua/b/wrong.lua", "a = 1\nb = = 2", "Lua/b/wrong.lua:2: unexpected symbol near '='")]
    public void Build_LogsOneLinePerError_UntilFixed(string path, string content, string message)
    {
        Write("Old.assetbundle/old.txt", "");
        Build();
        Directory.Delete(Path.Combine(Game, "Old.assetbundle"), recursive: true);
        Write("Lua/a/same.lua", "");
        Write(path, content);
        for (var run = 0; run < 2; run++)
        {
            var (code, errors) = Build();
            Assert.Equal(1, code);
            Assert.StartsWith(Path.Combine(Game, message), errors);
            Assert.Single(errors.TrimEnd().Split('\n'));
        }

        File.Delete(Path.Combine(Game, path));
        Write("V.assetbundle/good.txt", "");
        Write("A.atlas/a.draw", """{ "drawing": "Frame" }""");
        Assert.Equal(0, Build().Code);
        Assert.False(File.Exists(Path.Combine(Package, "Old.assetbundle")));
    }

    [Fact]
    public void Build_NamesFirstLine_ThatIsNotUtf8()
    {
        Write("Lua/a.lua", "");
        File.WriteAllText(Path.Combine(Game, "Lua/a.lua"), "a = 'ä'\nb = 1", Encoding.Latin1);
        Assert.Equal((1, $"{Game}/Lua/a.lua:1: the file must be saved as UTF-8\n"), Build());
    }

    [Fact]
    public void Build_ReportsRemainingErrors_OnceFirstIsFixed()
    {
        Write("A.atlas/a.draw", """{ "drawing": "Icon", "path": "no" }""");
        Write("V.assetbundle/V.object", """{ "components": { "Imag": {} } }""");
        Assert.Contains("/A.atlas/a.draw: ", Build().Errors);

        Write("A.atlas/a.draw", """{ "drawing": "Frame" }""");
        Assert.Contains("/V.object: V, Imag: there is no component", Build().Errors);
    }

    [Fact]
    public void Build_ChecksOldBundlesAgain_AfterGameCodeChanged()
    {
        Write("V.assetbundle/V.object", "{}");
        Build();
        File.WriteAllText(Path.Combine(Package, "V.assetbundle"), "no longer fits");
        Assert.Equal(0, Build().Code);

        var state = Package + ".state.json";
        File.WriteAllText(state, File.ReadAllText(state).Replace(typeof(GridSceneData).Module.ModuleVersionId.ToString(), "older"));
        Assert.Contains("/V.assetbundle", Build().Errors);
    }

    [Theory]
    [InlineData("V.assetbundle")]
    [InlineData("A.atlas")]
    public void Build_NamesBothFiles_WhenAssetNamesCollide(string folder)
    {
        Write($"{folder}/twin.draw", """{ "drawing": "Frame" }""");
        Write($"{folder}/twin.png", "");

        var path = Path.Combine(Game, folder);
        Assert.StartsWith($"{path}/twin.png: {path}/twin.draw becomes twin", Build().Errors);
    }

    /// <summary>An object is the main asset even if it has another name than its bundle, or the same name as another file.</summary>
    [Theory]
    [InlineData("Greeting.object", "card.txt")]
    [InlineData("Shop.object", "Shop.txt")]
    public void Build_MakesObjectTheMainAsset(string name, string otherName)
    {
        Write($"Shop.assetbundle/{name}", "{}");
        Write($"Shop.assetbundle/{otherName}", "");
        Assert.Equal((0, ""), Build());

        using var game = new TestGame();
        Assert.IsType<SceneObject>(AssetBundleExtend.GetMainAsset(Open("Shop"), "Shop"));
    }

    [Fact]
    public void Build_NamesDependentBundle_WhenAssetIsRemoved()
    {
        Write("A.assetbundle/a.txt", "");
        Write("V.assetbundle/V.object", """{ "components": { "AssetList": { "list": ["A:a"] } } }""");
        Assert.Equal(0, Build().Code);

        File.Move(Path.Combine(Game, "A.assetbundle/a.txt"), Path.Combine(Game, "A.assetbundle/b.txt"));
        Assert.Contains("V.object: V, AssetList: there is no EngineObject A:a", Build().Errors);
    }

    [Fact]
    public void Build_ShaderWithInclude_ContainsSharedCode_AndNamesErrors()
    {
        Write("V.assetbundle/Half.glsl", "float Half() { return 0.5; }\n");
        Write("V.assetbundle/V.shader", "#name V\n#fragment\n#include Half.glsl\nvoid main() { pixel = vec4(Half()); }\n");
        Assert.Equal((0, ""), Build());

        using (var bundle = ZipFile.OpenRead(Path.Combine(Package, "V.assetbundle")))
        using (var text = new StreamReader(Assert.Single(bundle.Entries).Open()))
            Assert.Contains("float Half() { return 0.5; }", text.ReadToEnd());

        Write("V.assetbundle/Half.glsl", "\nfloat Half() { return half; }\n");
        Assert.Contains("/V.shader: Shader V, Half.glsl, line 2: ", Build().Errors);

        Write("V.assetbundle/Half.glsl", "\nfloat Half() { return 0.5; }\n");
        Write("V.assetbundle/V.shader", "#name V\n#fragment\n#include Half.glsl\nvoid main() { pixel = half; }\n");
        Assert.Contains("/V.shader: Shader V, line 4: ", Build().Errors);
    }

    [Fact]
    public void Build_MapPlan_CreatesMapThatGameCanRead()
    {
        Write("Data/World.map", """{ "seed": 3, "size": 300, "sketch": ["~~~~~~~~", "~~....~~", "~..^^..~", "~~~~~~~~"] }""");
        Write("scene/BigMap3D/SceneRes/SceneType_1/1_sub_stay.assetbundle/Land.material", """{ "shader": "Unlit" }""");
        Assert.Equal((0, ""), Build());

        using var game = new TestGame();
        var map = new GridSceneData();
        string[] parts = ["Render", "Logic", "Res"];
        for (var part = 0; part < parts.Length; part++)
        {
            var content = Open("Data/World_" + parts[part]).Load<TextAsset>("World_" + parts[part])!.Bytes;
            Assert.True(map.ReadFullData(part, parts[part], content));
            Assert.Equal(content, map.WriteFullData(part));
        }

        Assert.Equal(300, map.scene_size);
        Assert.StartsWith("BIGMAP3D_DATA", MainText("Data/BigMap3D/BigMap3DParamData")[1..]);
        Assert.NotEmpty(map.grid_rcroad_dic);
        Assert.NotEmpty(map.grid_rcdetail_dic);

        // Mountains and trees.
        Assert.Equal([1, 2], map.grid_rcobj_dic.Values.SelectMany(static items => items).Select(static item => (int)item.path_type).Distinct().Order());
        var weather = Open("Data/World_Regions").Load<Texture2D>("World_Regions")!;
        Assert.All(map.grid_rc_npccity_dic.Values.SelectMany(static cities => cities.Keys), cell =>
        {
            GridSceneDefine.GetRC(cell, out var row, out var column);
            map.GetSubStateByRC(row, column, out var state, out _);
            Assert.InRange(state, 1, 10);
            Assert.Equal(state, weather.Pixels[row / 4 * weather.Width + column / 4].r);
        });

        var bridges = JsonSerializer.Deserialize<float[][]>(Open("Data/World_Bridges").Load<TextAsset>("World_Bridges")!.Bytes)!;
        Assert.NotEmpty(bridges);
        Assert.All(bridges, bridge => AssertCrosses(map, new Vector2(bridge[0], bridge[1]), new Vector2(bridge[2], bridge[3])));
    }

    /// <summary>Armies can walk over a bridge, but not through the water beside it.</summary>
    private static void AssertCrosses(GridSceneData map, Vector2 from, Vector2 to)
    {
        var side = 5 * Vector2.Normalize(new Vector2(from.Y - to.Y, to.X - from.X));
        for (var t = 0f; t <= 1; t += 0.05f)
            Assert.True(IsOpen(Vector2.Lerp(from, to, t)));
        Assert.False(IsOpen((from + to) / 2 + side) && IsOpen((from + to) / 2 - side));

        bool IsOpen(Vector2 position)
        {
            var cell = HexCoordinates.WorldToRC(position.X, position.Y);
            map.GetSubStateByRC(cell.x, cell.y, out var state, out _);
            return state != 0;
        }
    }

    [Fact]
    public void Build_Project_MatchesFilesSavedByEditors()
    {
        Write("Data/GridScene/GridSceneParamData.map", """{ "seed": 3, "size": 200, "sketch": ["~~~~~~~~", "~~....~~", "~..^^..~", "~~~~~~~~"] }""");
        var project = Path.Combine(_root, "project");
        Assert.Equal((0, ""), Build(Game, "--project", project));
        Assert.Contains("this folder already contains maps", Build(Game, "--project", project).Errors);

        using var game = new TestGame();
        var home = Environment.CurrentDirectory;
        Environment.CurrentDirectory = project;
        try
        {
            var maps = GridSceneDataMgr.instance;
            var builtFiles = ReadEditorFiles();
            for (var part = 0; part < 3; part++)
                maps.LoadSubData(part, null);
            Assert.NotNull(maps.GetData()!.r_limit_arr);
            Assert.NotEmpty(maps.GetData()!.grid_npccity_dic);
            GridBornDataMgr.instance.LoadXMLData(0);
            GridMultimapDataMgr.instance.LoadXMLData();
            Assert.Equal(3, GridMultimapDataMgr.instance.GetMapBornStateNum(0));
            Assert.NotEmpty(GridBornDataMgr.instance._data_list);
            maps.SaveXMLData(new_ver_time: false);
            Assert.Equal(builtFiles, ReadEditorFiles());
            GBigMapDataMgr.instance.SaveLuaFile();
            Assert.True(File.Exists("Assets/Lua/" + GBigMapDataMgr.lua_name));
            maps.Release();
        }
        finally
        {
            Environment.CurrentDirectory = home;
        }
    }

    private static string[] ReadEditorFiles() =>
        [.. Directory.GetFiles("Assets/Resources/Data/GridScene", "*.xml").Order(StringComparer.Ordinal).Select(File.ReadAllText)];

    private void Write(string path, string text)
    {
        path = Path.Combine(Game, path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    private void WriteImage(string path, int height, Color32 color)
    {
        var texture = new Texture2D(8, height, TextureFormat.Rgba32);
        texture.Pixels.Fill(color);
        File.WriteAllBytes(Path.Combine(Game, path), texture.EncodePng());
    }

    private (int Code, string Errors) Build() => Build(Game, Package);

    private static (int Code, string Errors) Build(params string[] arguments)
    {
        var (output, errors) = (Console.Out, Console.Error);
        var written = new StringWriter();
        Console.SetOut(TextWriter.Null);
        Console.SetError(written);
        try
        {
            var code = (int)Assembly.Load("ContentBuilder").EntryPoint!.Invoke(null, [arguments])!;
            return (code, written.ToString());
        }
        finally
        {
            Console.SetOut(output);
            Console.SetError(errors);
        }
    }

    private Bundle Open(string name) => Bundle.Open(Path.Combine(Package, name + ".assetbundle"))!;

    private string MainText(string name)
    {
        var bundle = Open(name);
        return bundle.Load<TextAsset>(bundle.AssetNames[^1])!.Text;
    }

    /// <summary>Returns the dependencies in the form "bundle: dependency, dependency; bundle: dependency".</summary>
    private string ReadDependencies()
    {
        var bundle = Open("themepark/slg/assetbundleDepList");
        var map = (ClassRecord)NrbfDecoder.Decode(new MemoryStream(bundle.Load<TextAsset>(bundle.AssetNames[^1])!.Bytes));
        Assert.True(map.TypeNameMatches(typeof(Dictionary<string, List<string>>)));
        var pairs = (SZArrayRecord<SerializationRecord>)map.GetArrayRecord("KeyValuePairs")!;
        var text = new StringBuilder();
        foreach (var pair in pairs.GetArray().Cast<ClassRecord>())
        {
            var list = pair.GetClassRecord("value")!;
            var items = ((SZArrayRecord<string>)list.GetArrayRecord("_items")!).GetArray();
            text.Append(text.Length > 0 ? "; " : "").Append(pair.GetString("key")).Append(": ").AppendJoin(", ", items.Take(list.GetInt32("_size")));
        }

        return text.ToString();
    }
}
