using System.Xml;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.GameData;

/// <summary>
/// Base class of the stores of stories and guides. The game reads a binary file, the editors an XML file. Main thread only.
/// </summary>
public abstract class PresentationDataMgr<TData> : RecordStore<TData> where TData : class, IPresentationData, new()
{
    private const string ResourcesFolder = "Assets/Resources/";
    private const int RecordsPerFrame = 5;

    private readonly PresentationFormat _format;

    private protected PresentationDataMgr(PresentationFormat format) => _format = format;

    /// <summary>Adds a new record, which replaces an existing one with the same ID.</summary>
    public TData AddNewData(int id)
    {
        var data = new TData { Id = id };
        SetRecord(id, data);
        SortData();
        return data;
    }

    /// <summary>Loads the file for a language. Cancels a load that is still running, so its callback isn't invoked.</summary>
    /// <param name="languagePath">Code of the language. Null, empty or "CHN" for the base language.</param>
    public void LoadFullData(Action? callback, bool loadFromXML, string? languagePath) => LoadFullDataWithPath(
        languagePath is null or "" or "CHN" ? _format.Folder : _format.GetLocalizedFolder(languagePath), callback, loadFromXML, true);

    public void LoadFullDataEx(Action? callback, string path, bool loadFromXML, bool useLanguage) =>
        LoadFullDataWithPath(path, callback, loadFromXML, useLanguage);

    /// <param name="path">The folder, including the trailing "/".</param>
    /// <param name="useLanguage">Whether to prefer an XML file for the current language.</param>
    public void LoadFullDataWithPath(string path, Action? callback, bool loadFromXML, bool useLanguage = false)
    {
        BeginLoad(loadFromXML);
        if (loadFromXML)
            LoadXml(GetXmlPath(path, useLanguage), callback);
        else
            LoadBinary($"{path}{_format.Topic}ParamData.assetbundle", callback);
    }

    /// <summary>Writes the XML file for the story or guide editor.</summary>
    /// <param name="path">If null, the project's own file.</param>
    public void SaveXMLData(string? path = null)
    {
        ToolConfigHelper.instance.LoadConfig(_format.Schema, 0);
        XmlFile.Save(CreateXmlDocument(_format.RootElement, _format.ItemElement),
            path ?? $"{ResourcesFolder}{_format.Folder}{_format.Topic}XMLData.xml");
    }

    /// <summary>Writes the binary file for the game.</summary>
    /// <param name="path">If null, the project's own file.</param>
    public void SaveFullData(string? path = null)
    {
        if (GetDataNum() == 0 && !_format.WritesEmpty)
            return;

        path ??= $"{ResourcesFolder}{_format.Folder}{_format.Topic}ParamData.bytes";
        DataFile.Save(path, DataFile.Write(_format.BinaryHeader, 1, WriteRecords));
    }

    /// <summary>Adds the default record if the file is missing. Doesn't invoke the callback if the file is damaged.</summary>
    private void LoadBinary(string path, Action? callback) => Loader.LoadBinary(path, asset =>
    {
        loadcomplete = true;
        if (asset == null || (asset is not TextAsset && _format.AlwaysHasDefault))
            AddDefaultRecord();
        if (asset is not TextAsset text || DataFile.TryRead(path, text.Bytes, _format.BinaryHeader, (reader, _) => ReadRecords(reader)))
            callback?.Invoke();
    });

    private void LoadXml(string path, Action? callback)
    {
        if (!FileUtils.IsFileExists(path))
        {
            if (!_format.AlwaysHasDefault)
                return;

            AddDefaultRecord();
            callback?.Invoke();
            return;
        }

        // The file was written with the default schema. Any other schema would lose the values that it doesn't define.
        var schemas = ToolConfigHelper.instance;
        if (schemas.LoadConfig(_format.Schema, 0).data_toolui_info == null)
            schemas.LoadConfig(_format.Schema, _format.SchemaVersion);

        var root = XmlFile.ReadIfExists(path)?[_format.RootElement] ?? throw new XmlException($"{path} has no {_format.RootElement}");
        if (callback == null)
        {
            ReadRecords(root);
            return;
        }

        if (_format.LogsStart)
            GameLogger.Warning($"{_format.RootElement} begin");
        ReadRecordsOverFrames(root, RecordsPerFrame, callback, $"{_format.RootElement} end");
    }

    private void AddDefaultRecord() => AddNewData(_format.DefaultId).Name = _format.DefaultName;

    private string GetXmlPath(string folder, bool preferLocalized)
    {
        var name = $"{_format.Topic}XMLData";
        var localized = preferLocalized
            ? LanguageDefine.instance.getLanguageResPath($"{folder}{name}.assetbundle".ToLowerInvariant())
            : null;
        return ResourcesFolder + (localized == null
            ? $"{folder}{name}.xml"
            : localized.Replace($"{_format.Folder}{name}.assetbundle".ToLowerInvariant(), $"{_format.Folder}{name}.xml"));
    }
}
