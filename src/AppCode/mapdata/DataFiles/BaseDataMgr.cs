using System.Xml;

namespace GameEngine.GameData;

/// <summary>
/// Base class of managers that load their data from a single file: a binary file from an asset bundle in the game, an XML file in the map
/// editor. Main thread only.
/// </summary>
public abstract class BaseDataMgr
{
    /// <summary>Set by the first load and never reset.</summary>
    public bool start_load;

    /// <summary>Whether the last load has finished. Also true if there was no file, or if a binary file was damaged.</summary>
    public bool loadcomplete;
    public bool load_from_xml;

    /// <summary>The actual file names, in which the ID of the last load has replaced the placeholder.</summary>
    public string? real_xml_name;
    public string? real_bin_name;
    public string? real_full_bin_file;

    /// <summary>
    /// The names of the XML file, of the bundle with the binary file, and of the binary file to save. They may contain {0} as a placeholder
    /// for an ID.
    /// </summary>
    public string xml_name = "";
    public string bin_name = "";
    public string full_bin_file = "";

    /// <summary>The header of binary files, which identifies the type of data.</summary>
    public string DATA_HEAD_STR = "";

    /// <summary>
    /// The version of new files. When a file is read, <see cref="ReadDataImpl"/> receives the file's own version, which isn't checked.
    /// </summary>
    public int DATA_VERSION = 1;

    private readonly DataFileLoader _loader = new();
    private Action? _onLoaded;

    /// <summary>Initializes the file names and the header. Subclasses call this at the end of their constructor.</summary>
    public void Init() => InitDataBase();

    public void LoadFullData(Action? loadcallback, bool loadFromXML)
    {
        SetBinaryFileNames();
        Load(loadcallback, loadFromXML);
    }

    /// <param name="id">Replaces the placeholder in the file names.</param>
    public void LoadFullDataByParam1(Action? loadcallback, bool loadFromXML, int id)
    {
        if (!loadFromXML)
            SetBinaryFileNames(id);
        Load(loadcallback, loadFromXML, id);
    }

    /// <summary>Loads the file synchronously. Throws if it is malformed.</summary>
    public void LoadXMLData()
    {
        _loader.Cancel();
        loadcomplete = false;
        load_from_xml = true;
        ResetDataImpl();
        if (XmlFile.ReadIfExists(real_xml_name!) is { } document)
            ReadFromXMLImpl(document);
        loadcomplete = true;
        _onLoaded?.Invoke();
    }

    public void LoadBinData()
    {
        load_from_xml = false;
        start_load = true;
        loadcomplete = false;
        ResetDataImpl();
        _loader.LoadBinary(real_bin_name!, OnBinaryFileLoaded);
    }

    public void SaveXMLData()
    {
        var document = new XmlDocument();
        SaveXMLImpl(document);
        XmlFile.Save(document, real_xml_name!);
    }

    /// <summary>Writes the binary file. Does nothing as long as <see cref="real_full_bin_file"/> isn't set.</summary>
    public void SaveFullData()
    {
        if (!string.IsNullOrEmpty(real_full_bin_file))
            DataFile.Save(real_full_bin_file, WriteFullData());
    }

    /// <summary>Returns the content of the binary file.</summary>
    public byte[] WriteFullData() => DataFile.Write(DATA_HEAD_STR, DATA_VERSION, WriteDataImpl);

    protected abstract void InitDataBase();

    /// <summary>Removes all data before a load.</summary>
    protected abstract void ResetDataImpl();

    protected abstract void ReadDataImpl(DataReader reader, int version);

    protected abstract void WriteDataImpl(BinaryWriter writer);

    protected abstract void ReadFromXMLImpl(XmlDocument document);

    /// <param name="document">An empty document.</param>
    protected abstract void SaveXMLImpl(XmlDocument document);

    private void Load(Action? callback, bool fromXml, params object[] ids)
    {
        _onLoaded = callback;
        start_load = true;
        real_xml_name = string.Format(xml_name, ids);
        if (fromXml)
            LoadXMLData();
        else
            LoadBinData();
    }

    private void SetBinaryFileNames(params object[] ids)
    {
        real_bin_name = string.Format(bin_name, ids);
        real_full_bin_file = string.Format(full_bin_file, ids);
    }

    /// <summary>A missing file counts as empty data. If the file is damaged, the callback isn't invoked.</summary>
    private void OnBinaryFileLoaded(EngineObject? asset)
    {
        loadcomplete = true;
        if (asset is not TextAsset text || DataFile.TryRead(real_bin_name!, text.Bytes, DATA_HEAD_STR, ReadDataImpl))
            _onLoaded?.Invoke();
    }
}
