using System.Xml;
using GameEngine.GameData;
using GameEngine.GuideNS;
using GameEngine.StoryNS;

namespace Artwork.Stories;

/// <summary>
/// The game's tables of stories and guides. Their text is what the editors save; "Schema.xml" beside it names the values.
/// </summary>
internal static class RecordTable
{
    public const string Stories = ".stories";
    public const string Guides = ".guides";
    public const string Schema = "Schema.xml";

    private static readonly Lock s_gate = new();

    public static byte[] WriteStories(string path) => Write<StoryData>(path, ConfigType.Story, "STORY");

    public static byte[] WriteGuides(string path) => Write<GuideData>(path, ConfigType.Guide, "GuideData");

    private static byte[] Write<TData>(string path, ConfigType kind, string head) where TData : IStoredRecord, new()
    {
        // All records share the last schemas, and bundles are made side by side.
        lock (s_gate)
        {
            var schema = Path.ChangeExtension(Path.Combine(Path.GetDirectoryName(path)!, Schema), null);
            var schemas = new ToolConfigHelper { config_name_array = [schema, schema] };
            schemas.LoadConfig(kind, 0);
            try
            {
                var document = new XmlDocument();
                document.Load(path);
                CheckKinds(document, path, name => schemas.GetParamDataName(schemas.GetParamTypeByName(name, kind), kind));
                var records = document.DocumentElement!.ChildNodes.OfType<XmlElement>().Select(Read<TData>).ToArray();
                return DataFile.Write(head, 1, writer => writer.WriteList(records, static (to, record) => record.Write(to)));
            }
            catch (XmlException error)
            {
                throw new BuildException(path, error.Message);
            }
        }
    }

    /// <summary>A misspelt kind would be read as a record that does nothing.</summary>
    private static void CheckKinds(XmlDocument document, string path, Func<string, string> findKind)
    {
        foreach (XmlAttribute kind in document.SelectNodes("//@类型")!)
        {
            if (findKind(kind.Value) != kind.Value)
                throw new BuildException(path, $"{Schema} has no \"{kind.Value}\"");
        }
    }

    private static TData Read<TData>(XmlElement element) where TData : IStoredRecord, new()
    {
        var record = new TData();
        record.Read(element);
        return record;
    }
}
