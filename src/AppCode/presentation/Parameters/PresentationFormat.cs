namespace GameEngine.GameData;

/// <summary>The files of a store of stories or guides.</summary>
/// <param name="Topic">The folder of the files, which also begins their names.</param>
/// <param name="Head">Begins the packed file.</param>
/// <param name="Root">The XML file's outermost element.</param>
/// <param name="Item">The element of one record.</param>
/// <param name="Schema">Describes the records' conditions and actions.</param>
/// <param name="SchemaVersion">The schema for reading XML when the default one, 0, is missing.</param>
/// <param name="DefaultId">The record that stands there when the packed file is missing.</param>
/// <param name="AlwaysHasDefault">Whether it also stands in for a missing XML file and for an asset without text.</param>
/// <param name="WritesEmpty">Whether a store without records is written.</param>
/// <param name="TellsBegin">Whether reading in steps begins with a line in the log, as it ends with one.</param>
internal sealed record PresentationFormat(
    string Topic, string Head, string Root, string Item, ConfigType Schema, int SchemaVersion, int DefaultId, string DefaultName,
    bool AlwaysHasDefault, bool WritesEmpty, bool TellsBegin)
{
    /// <summary>The folder of the base language.</summary>
    public string Folder => $"Data/{Topic}/";

    public string FolderOf(string language) => $"location_{language}/{Folder}";
}
