using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>Base class of stores that keep records by ID, in the order in which the IDs were added. Main thread only.</summary>
public abstract class RecordStore<TData> where TData : class, IStoredRecord, new()
{
    /// <summary>Whether the file has been loaded or is known to be missing. Only the callback reports that all records are read.</summary>
    public bool loadcomplete;

    /// <summary>Whether the records were loaded from an editor's XML file.</summary>
    public bool load_from_xml;

    private readonly OrderedDictionary<int, TData> _records = [];

    private protected RecordStore()
    {
    }

    private protected IReadOnlyList<TData> Records => _records.Values;

    private protected DataFileLoader Loader { get; } = new();

    public TData? GetData(int id) => _records.GetValueOrDefault(id);

    public bool IsDataExsit(int id) => _records.ContainsKey(id);

    public int GetDataNum() => _records.Count;

    /// <param name="order">The index in the store, starting at 0.</param>
    public TData? GetDataByOrder(int order) => order >= 0 && order < _records.Count ? _records.GetAt(order).Value : null;

    public void RemoveData(int id) => _records.Remove(id);

    /// <summary>
    /// Changes the ID of a record, and replaces a record that already has the new ID. Throws if the old ID doesn't exist.
    /// </summary>
    public void ChangeDataID(int old_id, int new_id)
    {
        var data = _records[old_id];
        data.Id = new_id;
        _records.Remove(old_id);
        _records[new_id] = data;
        SortData();
    }

    /// <summary>Sorts the records by ID.</summary>
    public void SortData()
    {
        var sorted = _records.OrderBy(static entry => entry.Key).ToArray();
        _records.Clear();
        foreach (var (id, data) in sorted)
            _records.Add(id, data);
    }

    private protected void SetRecord(int id, TData data) => _records[id] = data;

    /// <summary>Removes all records, and cancels a load that is still running.</summary>
    private protected void BeginLoad(bool fromXml)
    {
        Loader.Cancel();
        _records.Clear();
        load_from_xml = fromXml;
        loadcomplete = fromXml;     // an XML file is opened immediately
    }

    /// <summary>
    /// Reads the number of records, followed by the records. If the file is truncated, the records that were read so far are kept.
    /// </summary>
    private protected void ReadRecords(DataReader reader)
    {
        for (var left = reader.ReadInt32(); left > 0; left--)
        {
            var data = new TData();
            data.Read(reader);
            SetRecord(data.Id, data);
        }
    }

    private protected void WriteRecords(BinaryWriter writer) => writer.WriteList(Records, static (to, data) => data.Write(to));

    private protected void ReadRecords(XmlElement root)
    {
        foreach (var element in root.ChildNodes.OfType<XmlElement>())
            ReadRecord(element);
    }

    private protected void ReadRecordsOverFrames(XmlElement root, int recordsPerFrame, Action callback, string endMessage) =>
        Loader.ReadOverFrames(root, recordsPerFrame, ReadRecord, () =>
        {
            callback();
            GameLogger.Warning(endMessage);
        });

    private protected XmlDocument CreateXmlDocument(string rootName, string recordName)
    {
        var document = new XmlDocument();
        var list = document.AddChild(rootName);
        foreach (var data in Records)
            data.Write(list.AddChild(recordName));
        return document;
    }

    private void ReadRecord(XmlElement element)
    {
        var data = new TData();
        data.Read(element);
        SetRecord(data.Id, data);
    }
}
