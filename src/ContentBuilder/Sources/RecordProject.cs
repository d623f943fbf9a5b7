using Artwork.Stories;

namespace ContentBuilder;

/// <summary>Writes the game's stories and guides into a project for designers, together with the schemas that name their values.</summary>
internal static class RecordProject
{
    public static void Write(string game, string project)
    {
        // Stories are read with the numbered schema and written with the other one.
        Write(game, project, "Story", RecordTable.StoryExtension, ".xml", "_1.xml");
        Write(game, project, "Guide", RecordTable.GuideExtension, ".xml");
    }

    private static void Write(string game, string project, string topic, string extension, params string[] schemas)
    {
        var source = Path.Combine(game, $"Data/{topic}/{topic}ParamData.assetbundle");
        if (!Directory.Exists(source))
            return;

        var data = Directory.CreateDirectory(Path.Combine(project, $"Assets/Resources/Data/{topic}")).FullName;
        File.Copy(Path.Combine(source, $"{topic}ParamData{extension}"), Path.Combine(data, $"{topic}XMLData.xml"));

        var editor = Directory.CreateDirectory(Path.Combine(project, $"Assets/Editor/{topic}Editor")).FullName;
        foreach (var schema in schemas)
            File.Copy(Path.Combine(source, RecordTable.SchemaFile), Path.Combine(editor, $"{topic}EditorConfig{schema}"));
    }
}
