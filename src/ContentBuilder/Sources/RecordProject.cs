using Artwork.Stories;

namespace ContentBuilder;

/// <summary>Writes the game's stories and guides into a project for designers, together with the schemas that name their values.</summary>
internal static class RecordProject
{
    public static void Write(string gameFolder, string projectFolder)
    {
        // Stories are read with the numbered schema and written with the other one.
        Write(gameFolder, projectFolder, "Story", StoryAndGuideTables.StoryExtension, ".xml", "_1.xml");
        Write(gameFolder, projectFolder, "Guide", StoryAndGuideTables.GuideExtension, ".xml");
    }

    private static void Write(string gameFolder, string projectFolder, string topic, string extension, params string[] schemas)
    {
        var source = Path.Combine(gameFolder, $"Data/{topic}/{topic}ParamData.assetbundle");
        if (!Directory.Exists(source))
            return;

        var data = Directory.CreateDirectory(Path.Combine(projectFolder, $"Assets/Resources/Data/{topic}")).FullName;
        File.Copy(Path.Combine(source, $"{topic}ParamData{extension}"), Path.Combine(data, $"{topic}XMLData.xml"));

        var editor = Directory.CreateDirectory(Path.Combine(projectFolder, $"Assets/Editor/{topic}Editor")).FullName;
        foreach (var schema in schemas)
            File.Copy(Path.Combine(source, StoryAndGuideTables.SchemaFileName), Path.Combine(editor, $"{topic}EditorConfig{schema}"));
    }
}
