using System.Xml;
using GameEngine.GameData;

namespace GameEngine.SceneNS;

/// <summary>Base class of the map editor's managers that store their data in one XML file per map. Main thread only.</summary>
public abstract class MapFileMgr
{
    private const string RootName = "Data";

    /// <summary>Whether <see cref="LoadFullData"/> was ever called.</summary>
    public bool start_load;

    /// <summary>Whether the last load is complete. Also true if the map has no file.</summary>
    public bool loadcomplete;
    public bool load_from_xml;

    private Action? _onLoaded;

    /// <summary>The map that was last loaded or saved, or is currently being loaded.</summary>
    internal int MapId { get; private set; }

    /// <summary>The file's path relative to the project folder, with {0} for the map's ID.</summary>
    public abstract string xml_name { get; }

    /// <summary>Loads a map's data synchronously. Throws if the file is malformed.</summary>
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

    /// <summary>Loads a map's data from its XML file. If there is no file, the data is empty.</summary>
    public void initFormXML(int map_id) => ReadXml(map_id, ReadData);

    internal bool IsLoaded(int mapId) => loadcomplete && MapId == mapId;

    /// <summary>Loads a map's data unless it is already loaded.</summary>
    internal void EnsureLoaded(int mapId)
    {
        if (!IsLoaded(mapId))
            LoadFullData(mapId, null);
    }

    private protected void EndLoad(int mapId)
    {
        MapId = mapId;
        loadcomplete = true;
        _onLoaded?.Invoke();
    }

    /// <summary>Loads a map's data for <see cref="LoadFullData"/>. By default, it is loaded from the XML file.</summary>
    private protected virtual void Load(int map_id) => LoadXMLData(map_id);

    private protected void ReadXml(int mapId, Action<XmlElement> readData)
    {
        loadcomplete = false;
        MapId = mapId;
        ResetData();
        var path = string.Format(xml_name, mapId);
        if (XmlFile.ReadIfExists(path) is { } document)
            readData(document[RootName] ?? throw new XmlException($"No {RootName} in {path}"));
        EndLoad(mapId);
    }

    /// <summary>Writes the map's file. On failure, this throws and leaves the old file unchanged.</summary>
    private protected void WriteXml(int mapId) => WriteXml(mapId, WriteData);

    private protected void WriteXml(int mapId, Action<XmlElement> writeData)
    {
        var document = new XmlDocument();
        var root = document.AddChild(RootName);
        writeData(root);
        XmlFile.Write(document, string.Format(xml_name, mapId));
        MapId = mapId;
    }

    private protected abstract void ResetData();

    private protected abstract void ReadData(XmlElement data);

    private protected abstract void WriteData(XmlElement data);
}
