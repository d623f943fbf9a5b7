using GameEngine.SceneNS;

namespace AppCode.Tests.tools.MapEditor;

/// <summary>Start positions, cliff tags and custom buildings.</summary>
public sealed class MapListTests : ProjectTest
{
    private const string File4 = Maps + "GridSceneXMLData_{0}_4.xml";

    [Theory]
    [InlineData("""<Data rc_list="5,9,5"/>""", "5,9")]
    [InlineData("""<Data rc_list="7,x"/>""", "7,0")]
    [InlineData("""<Data rc_list=""/>""", "")]
    [InlineData("<Data/>", "")]
    [InlineData(null, "")]
    public void StartPositions_AreReadAndSaved(string? text, string cells)
    {
        if (text != null)
            Write("Born", text);
        var born = new GridBornDataMgr();
        born._data_list.Add(1);
        born.LoadFullData(4, null);
        Assert.Equal(cells, string.Join(',', born._data_list));
        Assert.True(born.loadcomplete);

        born.SaveXMLData(4);
        Assert.Equal($"""<Data rc_list="{cells}" />""", Read("Born"));

        born._data_list.Add(99);
        born.SaveXMLData(5);
        born.EnsureLoaded(4);
        Assert.DoesNotContain(99, born._data_list);
    }

    [Fact]
    public void CliffTags_AreExportedToLua_InOrder()
    {
        const string Text = """<Data><CliffTag Rc="9" Tag="2" /><CliffTag Rc="3" Tag="1" /></Data>""";
        Write("Cliff", Text);
        var cliffs = new GridCliffDataMgr();
        cliffs.LoadFullData(4, null);
        cliffs.SaveXMLData(4);
        cliffs.SaveLuaFile(4);
        Assert.Equal(Text, Read("Cliff"));
        Assert.Equal(["Config=MakeConst({", "\t[9] = 2,", "\t[3] = 1,", "})"], LinesOf(Modules + "BaseData_Cliff_4.lua")[^4..]);

        Write("Cliff", """<Data><CliffTag Rc="9"/><CliffTag Rc="9"/></Data>""");
        Assert.Throws<ArgumentException>(() => cliffs.LoadFullData(4, () => Assert.Fail("It did not load.")));
        Assert.False(cliffs.loadcomplete);
    }

    [Fact]
    public void CustomBuildings_AreSavedIdentically_ByBothManagers()
    {
        Write("CustomBuild", """<Data><A rc_index="9" template_id="6" owner_manor="5"/><A rc_index="3" show_ui="0" level="300"/></Data>""");
        var builds = new GridCustomBuildDataMgr();
        builds.LoadFullData(4, null);
        Assert.Equal([new(9, 0, 0, 0, "", 5, true, 6), new(3, 0, 0, 0, "", 0, false, 0)], builds._data_dic.Values);

        builds.SetCustomBuild(9, 4, 2, 1, "the \"\\ old\" one");
        builds.SaveXMLData(4);
        var saved = (Read("CustomBuild"), File.ReadAllText(Modules + "BaseData_CustomBuild_4.lua"));
        Assert.StartsWith(
            """<Data><CustomBuildData rc_index="9" main_type="4" sub_type="2" level="1" custom_name="the &quot;\ old&quot; one" owner_manor="0" show_ui="0" template_id="0" />""",
            saved.Item1);
        Assert.Equal(
            """	[9] = {rc_index=9, main_type=4, sub_type=2, level=1, custom_name="the \"\\ old\" one", owner_manor=0, show_ui=false, },""",
            LinesOf(Modules + "BaseData_CustomBuild_4.lua")[7]);

        // The Lua module returns the name exactly as it was typed.
        Assert.Equal("the \"\\ old\" one", RunModule("BaseData_CustomBuild_4", "Config[9].custom_name"));

        var others = new GridSceneStateDataMgr();
        others.LoadFullData(4, null);
        others.SaveXMLData(4);
        Assert.Equal(saved, (Read("CustomBuild"), File.ReadAllText(Modules + "BaseData_CustomBuild_4.lua")));
    }

    private static void Write(string kind, string text) => File.WriteAllText(string.Format(File4, kind), text);

    private static string Read(string kind) =>
        string.Concat(File.ReadLines(string.Format(File4, kind)).Select(static line => line.Trim()));
}
