using Artwork;
using Artwork.Stories;
using GameEngine.GameData;
using GameEngine.GuideNS;
using GameEngine.StoryNS;

namespace ContentBuilder.Tests;

public sealed class RecordTableTests
{
    [Fact]
    public void WriteGuides_PacksEditorXml()
    {
        var guide = new GuideData();
        var file = StoryAndGuideTables.ConvertGuides(Find("Guide/GuideParamData.assetbundle/GuideParamData.guides"));
        Assert.True(DataFile.TryRead("", file, "GuideData", (reader, _) =>
        {
            Assert.Equal(1, reader.ReadInt32());
            ((IStoredRecord)guide).Read(reader);
        }));

        var farm = guide.GetStepDataArray()[1];
        Assert.Equal(["farm", "guide.farm"], farm.begin_commond_data.GetParamList()[0].param_string_array!);
        Assert.Equal([2], farm.end_conditon_data.GetParamList()[0].param_int_array!);
    }

    [Theory]
    [InlineData("类型=\"say\"", "类型=\"sya\"", "Schema.xml has no \"sya\"")]
    [InlineData("<speaker 值", "<speeker 值", "Schema.xml has no \"speeker\" for \"say\"")]
    [InlineData("speaker\" param_type=\"3\"", "speaker\" param_type=\"0\"", "speaker: \"orik\" is not a whole number")]
    [InlineData("开始时间=\"500\"", "开始时间=\"0.5\"", "开始时间=\"0.5\" is not a whole number of milliseconds")]
    public void InvalidValue_IsReported(string value, string invalidValue, string error)
    {
        var folder = Directory.CreateTempSubdirectory("stories").FullName;
        var source = Find("Story/StoryParamData.assetbundle");
        foreach (var file in (string[])[StoryAndGuideTables.SchemaFileName, "StoryParamData.stories"])
            File.WriteAllText(Path.Combine(folder, file), File.ReadAllText(Path.Combine(source, file)).Replace(value, invalidValue));

        var path = Path.Combine(folder, "StoryParamData.stories");
        Assert.Equal($"{path}: {error}", Assert.Throws<BuildException>(() => StoryAndGuideTables.ConvertStories(path)).Message);
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Project_ContainsSameStoriesAndGuides()
    {
        var project = Directory.CreateTempSubdirectory("project").FullName;
        var home = Environment.CurrentDirectory;
        Environment.CurrentDirectory = project;
        try
        {
            using var game = new TestGame();
            RecordProject.Write(Repository.Find("game"), project);
            var stories = new StoryDataMgr();
            AssertSame(stories, "Story", StoryAndGuideTables.ConvertStories, () => stories.LoadFullDataNoLanguage(null, loadFromXML: true));
            var guides = new GuideDataMgr();
            AssertSame(guides, "Guide", StoryAndGuideTables.ConvertGuides,
                () => guides.LoadFullDataNoLanguage(null, loadFromXML: true, ""));
        }
        finally
        {
            Environment.CurrentDirectory = home;
            Directory.Delete(project, recursive: true);
        }
    }

    /// <summary>Asserts that the editor loads what it has saved, and that it writes the same game file as the content builder.</summary>
    private static void AssertSame<T>(PresentationDataMgr<T> store, string topic, Func<string, byte[]> pack, Action load)
        where T : class, IPresentationData, new()
    {
        var text = $"Assets/Resources/Data/{topic}/{topic}XMLData.xml";
        _ = new ToolConfigHelper();
        load();
        store.SaveXMLData();
        var saved = File.ReadAllText(text);
        load();
        store.SaveXMLData();
        store.SaveFullData();
        Assert.Equal(saved, File.ReadAllText(text));
        Assert.Equal(
            pack(Find($"{topic}/{topic}ParamData.assetbundle/{topic}ParamData.{(topic == "Story" ? "stories" : "guides")}")),
            File.ReadAllBytes($"Assets/Resources/Data/{topic}/{topic}ParamData.bytes"));
    }

    private static string Find(string name) => Repository.Find("game/Data/" + name);
}
