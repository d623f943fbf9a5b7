using System.Collections;
using System.Xml;
using GameEngine.ResNS;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.GameData;

/// <summary>Loads and saves the records.</summary>
public abstract partial class PresentationDataMgr<TData>
{
    private const string ProjectFolder = "Assets/Resources/";
    private const int RecordsInFrame = 5;

    /// <summary>Whether the last load has found its file or missed it. Only the callback tells that all is read.</summary>
    public bool loadcomplete;

    private Action? _loadcallback;
    private FrameTask? _reading;

    /// <summary>Counts loads: what arrives for an older one is dropped.</summary>
    private int _load;

    /// <summary>Loads the file of a language.</summary>
    /// <param name="languagePath">Its code; empty or "CHN" for the base language.</param>
    public void LoadFullData(Action? callback, bool loadFromXML, string languagePath) => LoadFullDataWithPath(
        languagePath is "" or "CHN" ? _format.Folder : _format.FolderOf(languagePath), callback, loadFromXML, true);

    public void LoadFullDataEx(Action? callback, string path, bool loadFromXML, bool useLanguage) =>
        LoadFullDataWithPath(path, callback, loadFromXML, useLanguage);

    /// <param name="path">The folder, with its last "/".</param>
    /// <param name="useLanguage">Whether the present language may have an XML file of its own.</param>
    public void LoadFullDataWithPath(string path, Action? callback, bool loadFromXML, bool useLanguage = false)
    {
        _loadcallback = callback;
        if (loadFromXML)
            LoadXml(FindXml(path, useLanguage));
        else
            LoadBin($"{path}{_format.Topic}ParamData.assetbundle");
    }

    /// <summary>Writes the editors' file.</summary>
    /// <param name="path">None: the project's own file.</param>
    public void SaveXMLData(string? path = null)
    {
        ToolConfigHelper.instance.LoadConfig(_format.Schema, 0);
        var document = new XmlDocument();
        var root = (XmlElement)document.AppendChild(document.CreateElement(_format.Root))!;
        foreach (var data in _datas.Values)
            data.Write(root.AddChild(_format.Item));
        XmlFile.Save(document, path ?? $"{ProjectFolder}{_format.Folder}{_format.Topic}XMLData.xml");
    }

    /// <summary>Writes the game's file.</summary>
    /// <param name="path">None: the project's own file.</param>
    public void SaveFullData(string? path = null)
    {
        if (_datas.Count == 0 && !_format.WritesEmpty)
            return;

        path ??= $"{ProjectFolder}{_format.Folder}{_format.Topic}ParamData.bytes";
        FileUtils.CreateBinFile(path, DataFile.Write(_format.Head, 1, writer =>
            writer.WriteList(_datas.Values, static (to, data) => data.Write(to))));
    }

    private protected virtual void Begin(bool fromXml)
    {
        _load++;
        _datas.Clear();
        loadcomplete = false;
        CoroutineMgr.instance.StopCoroutines(_reading);
        _reading = null;
    }

    private protected void LoadBin(string path)
    {
        Begin(fromXml: false);
        var load = _load;
        ResManager.Instance.SimLoadRes(path, asset =>
        {
            if (load == _load)
                Take(path, asset);
        });
    }

    private protected void LoadXml(string path)
    {
        Begin(fromXml: true);
        loadcomplete = true;
        if (!FileUtils.IsFileExists(path))
        {
            if (_format.AlwaysHasDefault)
                EndWithDefault();
            return;
        }

        ToolConfigHelper.instance.LoadConfig(_format.Schema, _format.SchemaVersion);
        var root = XmlFile.Load(path)?[_format.Root] ?? throw new InvalidDataException($"{path} has no {_format.Root}");
        if (_loadcallback != null)
        {
            _reading = CoroutineMgr.instance.StartCorountine(ReadInSteps(root));
            return;
        }

        foreach (var element in root.ChildNodes.OfType<XmlElement>())
            Read(element);
    }

    /// <summary>A missing file leaves the default record; a damaged one keeps the callback from coming.</summary>
    private void Take(string path, object? asset)
    {
        loadcomplete = true;
        if (asset is TextAsset text)
        {
            if (DataFile.Read(path, text.Bytes, _format.Head, ReadAll))
                _loadcallback?.Invoke();
        }
        else if (asset == null || _format.AlwaysHasDefault)
        {
            EndWithDefault();
        }
        else
        {
            _loadcallback?.Invoke();
        }
    }

    private void EndWithDefault()
    {
        AddNewData(_format.DefaultId).Name = _format.DefaultName;
        _loadcallback?.Invoke();
    }

    private void ReadAll(DataReader reader, int version)
    {
        // No record takes less than its id, its name and its lists' lengths.
        for (var left = reader.ReadCount(13); left > 0; left--)
        {
            var data = new TData();
            data.Read(reader);
            _datas[data.Id] = data;
        }
    }

    private void Read(XmlElement element)
    {
        var data = new TData();
        data.Read(element);
        _datas[data.Id] = data;
    }

    private IEnumerator ReadInSteps(XmlElement root)
    {
        var read = 0;
        foreach (var element in root.ChildNodes.OfType<XmlElement>())
        {
            Read(element);
            if (++read % RecordsInFrame == 0)
                yield return null;
        }

        _loadcallback?.Invoke();
        GameLogger.Warning($"{_format.Root} end");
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
