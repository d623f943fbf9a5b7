using System.Globalization;
using System.Xml;
using GameEngine.GameData;
using GameEngine.GuideNS;
using GameEngine.StoryNS;

namespace Artwork.Stories;

/// <summary>
/// The game's tables of stories and guides, which are built from the XML files of the story and guide editors. "Schema.xml" in the
/// same folder defines the types and parameters in these files.
/// </summary>
internal static class StoryAndGuideTables
{
    public const string StoryExtension = ".stories";
    public const string GuideExtension = ".guides";
    public const string SchemaFileName = "Schema.xml";

    private static readonly Lock s_schemaLock = new();

    public static byte[] ConvertStories(string path) => Write<StoryData>(path, ConfigType.Story, "STORY");

    public static byte[] ConvertGuides(string path) => Write<GuideData>(path, ConfigType.Guide, "GuideData");

    private static byte[] Write<TData>(string path, ConfigType kind, string signature) where TData : IStoredRecord, new()
    {
        // Records use the schemas that were loaded last, and bundles are written in parallel. So only one table can be read at a time.
        lock (s_schemaLock)
        {
            var schema = Path.ChangeExtension(Path.Combine(Path.GetDirectoryName(path)!, SchemaFileName), null);
            var schemas = new ToolConfigHelper { config_name_array = [schema, schema] };
            try
            {
                schemas.LoadConfig(kind, 0);
            }
            catch (Exception error)
            {
                throw new BuildException(schema + ".xml", error.Message);
            }

            var document = new XmlDocument();
            document.Load(path);
            CheckValues(document, path, schemas, kind);
            var records = document.DocumentElement!.ChildNodes.OfType<XmlElement>().Select(Read<TData>).ToArray();
            return DataFile.Write(signature, 1, writer => writer.WriteList(records, static (to, record) => record.Write(to)));
        }
    }

    /// <summary>Throws for misspelled types and parameters, and for invalid numbers. The game would use default values instead.</summary>
    private static void CheckValues(XmlDocument document, string path, ToolConfigHelper schemas, ConfigType kind)
    {
        foreach (XmlAttribute type in document.SelectNodes("//@类型")!)
        {
            var code = schemas.GetParamTypeByName(type.Value, kind);
            if (schemas.GetParamDataName(code, kind) != type.Value)
                throw new BuildException(path, $"{SchemaFileName} has no \"{type.Value}\"");

            var schema = schemas.GetCurConfigInfo(kind, 0)!;
            var parameters = schema.sub_data_dic.TryGetValue(code, out var info) ? info.param_info_list : schema.data_param_list;
            foreach (var value in type.OwnerElement!.ChildNodes.OfType<XmlElement>())
            {
                var parameter = parameters.Find(parameter => parameter.param_name == value.Name)
                    ?? throw new BuildException(path, $"{SchemaFileName} has no \"{value.Name}\" for \"{type.Value}\"");
                var text = value.GetAttribute("值");
                if (parameter.param_type == 0 && !IsWholeNumber(text))
                    throw new BuildException(path, $"{value.Name}: \"{text}\" is not a whole number");
            }
        }

        foreach (XmlAttribute time in document.SelectNodes("//@剧情时间 | //@开始时间 | //@持续时间")!)
        {
            if (!IsWholeNumber(time.Value))
                throw new BuildException(path, $"{time.Name}=\"{time.Value}\" is not a whole number of milliseconds");
        }
    }

    private static bool IsWholeNumber(string text) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out _);

    private static TData Read<TData>(XmlElement element) where TData : IStoredRecord, new()
    {
        var record = new TData();
        record.Read(element);
        return record;
    }
}
