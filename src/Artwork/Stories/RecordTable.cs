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
            new ToolConfigHelper { config_name_array = [schema, schema] }.LoadConfig(kind, 0);
            var document = new XmlDocument();
            try
            {
                document.Load(path);
            }
            catch (XmlException error)
            {
                throw new BuildException(path, error.Message);
            }

            var records = document.DocumentElement!.ChildNodes.OfType<XmlElement>().Select(Read<TData>).ToArray();
            return DataFile.Write(head, 1, writer => writer.WriteList(records, static (to, record) => record.Write(to)));
        }
    }

    private static TData Read<TData>(XmlElement element) where TData : IStoredRecord, new()
    {
        var record = new TData();
        record.Read(element);
        return record;
    }
}
