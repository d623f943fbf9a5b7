using System.Xml;
using GameEngine.ResNS;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.GameData;

// Loads and saves the records.
public abstract partial class PresentationDataMgr<TData>
{
    private const string ProjectFolder = "Assets/Resources/";
    private const int RecordsInFrame = 5;

    /// <summary>Whether the last load has found its file or missed it. Only the callback tells that all is read.</summary>
    public bool loadcomplete;

    private Action? _onLoaded;

    /// <summary>Loads the file of a language.</summary>
    /// <param name="languagePath">Its code; none or "CHN" for the base language.</param>
    public void LoadFullData(Action? callback, bool loadFromXML, string? languagePath) => LoadFullDataWithPath(
        languagePath is null or "" or "CHN" ? _format.Folder : _format.FolderOf(languagePath), callback, loadFromXML, true);

    public void LoadFullDataEx(Action? callback, string path, bool loadFromXML, bool useLanguage) =>
        LoadFullDataWithPath(path, callback, loadFromXML, useLanguage);

    /// <param name="path">The folder, with its last "/".</param>
    /// <param name="useLanguage">Whether the present language may have an XML file of its own.</param>
    public void LoadFullDataWithPath(string path, Action? callback, bool loadFromXML, bool useLanguage = false)
    {
        _onLoaded = callback;
        if (loadFromXML)
            LoadXMLData(FindXml(path, useLanguage));
        else
            LoadBinData($"{path}{_format.Topic}ParamData.assetbundle");
    }

    /// <summary>Writes the editors' file.</summary>
    /// <param name="path">None: the project's own file.</param>
    public void SaveXMLData(string? path = null)
    {
        ToolConfigHelper.instance.LoadConfig(_format.Schema, 0);
        XmlFile.Save(WriteXml(_format.Root, _format.Item), path ?? $"{ProjectFolder}{_format.Folder}{_format.Topic}XMLData.xml");
    }

    /// <summary>Writes the game's file.</summary>
    /// <param name="path">None: the project's own file.</param>
    public void SaveFullData(string? path = null)
    {
        if (GetDataNum() == 0 && !_format.WritesEmpty)
            return;

        path ??= $"{ProjectFolder}{_format.Folder}{_format.Topic}ParamData.bytes";
        FileUtils.CreateBinFile(path, DataFile.Write(_format.Head, 1, WriteRecords));
    }

    private protected virtual void Begin(bool fromXml)
    {
        ClearRecords();
        loadcomplete = false;
    }

    private void LoadBinData(string path)
    {
        Begin(fromXml: false);
        var load = Loads;
        ResManager.Instance.SimLoadRes(path, asset =>
        {
            if (load == Loads)
                TakeFile(path, asset);
        });
    }

    private void LoadXMLData(string path)
    {
        Begin(fromXml: true);
        loadcomplete = true;
        if (!FileUtils.IsFileExists(path))
        {
            if (_format.AlwaysHasDefault)
                EndWithDefault();
            return;
        }

        // The file was written by the default schema: an older one would lose what only that knows.
        var schemas = ToolConfigHelper.instance;
        if (schemas.LoadConfig(_format.Schema, 0).data_toolui_info == null)
            schemas.LoadConfig(_format.Schema, _format.SchemaVersion);

        var root = XmlFile.Read(path)?[_format.Root] ?? throw new XmlException($"{path} has no {_format.Root}");
        if (_onLoaded == null)
        {
            ReadRecords(root);
            return;
        }

        if (_format.TellsBegin)
            GameLogger.Warning($"{_format.Root} begin");
        CoroutineMgr.instance.StartCorountine(ReadRecordsInSteps(root, RecordsInFrame, () =>
        {
            _onLoaded?.Invoke();
            GameLogger.Warning($"{_format.Root} end");
        }));
    }

    /// <summary>A missing file leaves the default record; a damaged one keeps the callback from coming.</summary>
    private void TakeFile(string path, object? asset)
    {
        loadcomplete = true;
        if (asset is TextAsset text)
        {
            if (DataFile.Read(path, text.Bytes, _format.Head, (reader, _) => ReadRecords(reader)))
                _onLoaded?.Invoke();
        }
        else if (asset == null || _format.AlwaysHasDefault)
        {
            EndWithDefault();
        }
        else
        {
            _onLoaded?.Invoke();
        }
    }

    private void EndWithDefault()
    {
        AddNewData(_format.DefaultId).Name = _format.DefaultName;
        _onLoaded?.Invoke();
    }

    private string FindXml(string path, bool useLanguage)
    {
        var name = $"{_format.Topic}XMLData";
        var own = useLanguage ? LanguageDefine.instance.getLanguageResPath($"{path}{name}.assetbundle".ToLowerInvariant()) : null;
        return ProjectFolder + (own == null
            ? $"{path}{name}.xml"
            : own.Replace($"{_format.Folder}{name}.assetbundle".ToLowerInvariant(), $"{_format.Folder}{name}.xml"));
    }
}
