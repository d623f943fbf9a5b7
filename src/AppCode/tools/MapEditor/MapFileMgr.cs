using System.Xml;
using GameEngine.GameData;

namespace GameEngine.SceneNS;

/// <summary>Base of the editor's managers that keep one XML file for each map. Main thread only.</summary>
public abstract class MapFileMgr
{
    private const string RootName = "Data";

    /// <summary>Whether a load was ever begun.</summary>
    public bool start_load;

    /// <summary>Whether the last load has ended, with a file or without one.</summary>
    public bool loadcomplete;
    public bool load_from_xml;

    private Action? _onLoaded;

    /// <summary>The map whose data is held: that of the last load, also while it still runs, or of the last save.</summary>
    internal int MapId { get; private set; }

    /// <summary>The path below the project's folder; {0} stands for the map's id.</summary>
    public abstract string xml_name { get; }

    /// <summary>Loads a map's data at once; a damaged file is thrown.</summary>
    public void LoadFullData(int map_id, Action? loadcallback)
    {
        start_load = true;
        _onLoaded = loadcallback;
        Load(map_id);
    }

    public void LoadXMLData(int map_id)
    {
        load_from_xml = true;
        initFormXML(map_id);
    }

    /// <summary>A map without a file has nothing of this kind.</summary>
    public void initFormXML(int map_id) => ReadXml(map_id, ReadData);

    internal bool Holds(int map_id) => loadcomplete && MapId == map_id;

    /// <summary>Loads a map unless it is the one that is held.</summary>
    internal void Hold(int map_id)
    {
        if (!Holds(map_id))
            LoadFullData(map_id, null);
    }

    private protected void EndLoad(int map_id)
    {
        MapId = map_id;
        loadcomplete = true;
        _onLoaded?.Invoke();
    }

    /// <summary>Loads from where the editor begins with a map.</summary>
    private protected virtual void Load(int map_id) => LoadXMLData(map_id);

    private protected void ReadXml(int map_id, Action<XmlElement> read)
    {
        loadcomplete = false;
        MapId = map_id;
        ResetData();
        var path = string.Format(xml_name, map_id);
        if (XmlFile.Read(path) is { } document)
            read(document[RootName] ?? throw new XmlException($"No {RootName} in {path}"));
        EndLoad(map_id);
    }

    /// <summary>Writes the map's file whole; a failure is thrown.</summary>
    private protected void WriteXml(int map_id) => WriteXml(map_id, WriteData);

    private protected void WriteXml(int map_id, Action<XmlElement> write)
    {
        var document = new XmlDocument();
        var root = document.AddChild(RootName);
        write(root);
        XmlFile.Write(document, string.Format(xml_name, map_id));
        MapId = map_id;
    }

    private protected abstract void ResetData();

    private protected abstract void ReadData(XmlElement data);

    private protected abstract void WriteData(XmlElement data);
}
