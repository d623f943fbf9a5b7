using System.Xml;
using GameEngine.ResNS;
using Plugins.Utils;

namespace GameEngine.GameData;

/// <summary>
/// Base of the managers that hold the content of one data file: from a bundle in the game, from its XML form in the editor.
/// Main thread only.
/// </summary>
public abstract class BaseDataMgr
{
    /// <summary>Whether a load was ever begun.</summary>
    public bool start_load;

    /// <summary>Whether the last load has ended, well or not.</summary>
    public bool loadcomplete;
    public bool load_from_xml;

    /// <summary>The names of the last load.</summary>
    public string? real_xml_name;
    public string? real_bin_name;
    public string? real_full_bin_file;

    /// <summary>The names, which may hold {0} for an id.</summary>
    public string xml_name = "";
    public string bin_name = "";
    public string full_bin_file = "";

    public string DATA_HEAD_STR = "";

    /// <summary>The version that is written; the one of a file goes to its reader unchecked.</summary>
    public int DATA_VERSION = 1;

    private Action? _onLoaded;

    /// <summary>What arrives for an older load is dropped.</summary>
    private int _loadCount;

    /// <summary>Takes the names and the head from the subclass, which calls this at the end of its creation.</summary>
    public void Init() => InitDataBase();

    public void LoadFullData(Action? loadcallback, bool loadFromXML)
    {
        Begin(loadcallback);
        SetBinNames();
        if (loadFromXML)
            LoadXMLData();
        else
            LoadBinData();
    }

    /// <param name="id">Goes into the names.</param>
    public void LoadFullDataByParam1(Action? loadcallback, bool loadFromXML, int id)
    {
        Begin(loadcallback, id);
        if (loadFromXML)
        {
            LoadXMLData();
            return;
        }

        SetBinNames(id);
        LoadBinData();
    }

    /// <summary>Loads at once; a damaged file is thrown.</summary>
    public void LoadXMLData()
    {
        _loadCount++;
        loadcomplete = false;
        load_from_xml = true;
        ResetDataImpl();
        ReadXml();
    }

    public void LoadBinData()
    {
        var load = ++_loadCount;
        load_from_xml = false;
        start_load = true;
        loadcomplete = false;
        ResetDataImpl();
        ResManager.Instance.SimLoadRes(real_bin_name!, asset =>
        {
            if (load == _loadCount)
                ReadBin(asset as TextAsset);
        });
    }

    public void SaveXMLData()
    {
        var document = new XmlDocument();
        SaveXMLImpl(document);
        XmlFile.Save(document, real_xml_name!);
    }

    /// <summary>Writes the binary file; nothing before a load has set its name.</summary>
    public void SaveFullData()
    {
        if (!string.IsNullOrEmpty(real_full_bin_file))
            FileUtils.CreateBinFile(real_full_bin_file, WriteFullData());
    }

    /// <summary>The content of the binary file.</summary>
    public byte[] WriteFullData() => DataFile.Write(DATA_HEAD_STR, DATA_VERSION, WriteDataImpl);

    protected abstract void InitDataBase();

    /// <summary>Empties all tables before a load.</summary>
    protected abstract void ResetDataImpl();

    protected abstract void ReadDataImpl(DataReader reader, int version);

    protected abstract void WriteDataImpl(BinaryWriter writer);

    protected abstract void ReadFromXMLImpl(XmlDocument document);

    /// <param name="document">Empty.</param>
    protected abstract void SaveXMLImpl(XmlDocument document);

    private void Begin(Action? loadcallback, params object[] id)
    {
        _onLoaded = loadcallback;
        start_load = true;
        real_xml_name = string.Format(xml_name, id);
    }

    private void SetBinNames(params object[] id)
    {
        real_bin_name = string.Format(bin_name, id);
        real_full_bin_file = string.Format(full_bin_file, id);
    }

    /// <summary>A missing file counts as read and empty; a damaged one keeps the callback from coming.</summary>
    private void ReadBin(TextAsset? asset)
    {
        loadcomplete = true;
        if (asset == null || DataFile.Read(real_bin_name!, asset.Bytes, DATA_HEAD_STR, ReadDataImpl))
            _onLoaded?.Invoke();
    }

    private void ReadXml()
    {
        if (XmlFile.Read(real_xml_name!) is { } document)
            ReadFromXMLImpl(document);
        loadcomplete = true;
        _onLoaded?.Invoke();
    }
}
