namespace GameEngine.GameData;

/// <summary>File names and formats of a store of stories or guides.</summary>
/// <param name="Topic">Name of the folder, and beginning of the file names.</param>
/// <param name="RootElement">Root element of the XML file.</param>
/// <param name="ItemElement">XML element of a record.</param>
/// <param name="Schema">Schema of the records' conditions and actions.</param>
/// <param name="SchemaVersion">Schema version for reading XML if version 0, the default, is missing.</param>
/// <param name="DefaultId">ID of the record that is added if the binary file is missing.</param>
/// <param name="AlwaysHasDefault">Whether to add that record even if the XML file is missing or the binary asset isn't text.</param>
/// <param name="WritesEmpty">Whether to write a file if there are no records.</param>
/// <param name="LogsStart">Whether to log the start of reading an XML file, in addition to the end.</param>
internal sealed record PresentationFormat(
    string Topic, string BinaryHeader, string RootElement, string ItemElement, ConfigType Schema, int SchemaVersion,
    int DefaultId, string DefaultName, bool AlwaysHasDefault, bool WritesEmpty, bool LogsStart)
{
    /// <summary>Folder of the base language.</summary>
    public string Folder => $"Data/{Topic}/";

    public string GetLocalizedFolder(string language) => $"location_{language}/{Folder}";
}
