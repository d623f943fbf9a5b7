using System.Xml;
using GameEngine.ResNS;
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

    /// <summary>Whether the file has been loaded or is known to be missing. Only the callback reports that all records are read.</summary>
    public bool loadcomplete;

    private readonly PresentationFormat _format;
    private Action? _onLoaded;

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
        _onLoaded = callback;
        if (loadFromXML)
            LoadXMLData(GetXmlPath(path, useLanguage));
        else
            LoadBinData($"{path}{_format.Topic}ParamData.assetbundle");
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
        FileUtils.CreateBinFile(path, DataFile.Write(_format.BinaryHeader, 1, WriteRecords));
    }

    private protected virtual void BeginLoading(bool fromXml)
    {
        ClearRecords();
        loadcomplete = false;
    }

    private void LoadBinData(string path)
    {
        BeginLoading(fromXml: false);
        var load = LoadCount;
        ResManager.Instance.SimLoadRes(path, asset =>
        {
            if (load == LoadCount)
                OnFileLoaded(path, asset);
        });
    }

    private void LoadXMLData(string path)
    {
        BeginLoading(fromXml: true);
        loadcomplete = true;
        if (!FileUtils.IsFileExists(path))
        {
            if (_format.AlwaysHasDefault)
                AddDefaultRecord();
            return;
        }

        // The file was written with the default schema. Any other schema would lose the values that it doesn't define.
        var schemas = ToolConfigHelper.instance;
        if (schemas.LoadConfig(_format.Schema, 0).data_toolui_info == null)
            schemas.LoadConfig(_format.Schema, _format.SchemaVersion);

        var root = XmlFile.ReadIfExists(path)?[_format.RootElement] ?? throw new XmlException($"{path} has no {_format.RootElement}");
        if (_onLoaded == null)
        {
            ReadRecords(root);
            return;
        }

        if (_format.LogsStart)
            GameLogger.Warning($"{_format.RootElement} begin");
        CoroutineMgr.instance.StartCorountine(ReadRecordsOverFrames(root, RecordsPerFrame, () =>
        {
            _onLoaded?.Invoke();
            GameLogger.Warning($"{_format.RootElement} end");
        }));
    }

    /// <summary>
    /// Reads the loaded file, or adds the default record if the file is missing. The callback isn't invoked if the file is damaged.
    /// </summary>
    private void OnFileLoaded(string path, object? asset)
    {
        loadcomplete = true;
        if (asset is TextAsset text)
        {
            if (DataFile.TryRead(path, text.Bytes, _format.BinaryHeader, (reader, _) => ReadRecords(reader)))
                _onLoaded?.Invoke();
        }
        else if (asset == null || _format.AlwaysHasDefault)
        {
            AddDefaultRecord();
        }
        else
        {
            _onLoaded?.Invoke();
        }
    }

    private void AddDefaultRecord()
    {
        AddNewData(_format.DefaultId).Name = _format.DefaultName;
        _onLoaded?.Invoke();
    }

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
