using System.Collections;
using System.Xml;

namespace GameEngine.GameData;

/// <summary>Base class of stores that keep records by ID, in the order in which the IDs were added. Main thread only.</summary>
public abstract class RecordStore<TData> where TData : class, IStoredRecord, new()
{
    private readonly OrderedDictionary<int, TData> _records = [];

    private protected RecordStore()
    {
    }

    private protected IReadOnlyList<TData> Records => _records.Values;

    /// <summary>Increases with each load so that results of older loads can be ignored.</summary>
    private protected int LoadCount { get; private set; }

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

    /// <summary>Removes all records before a load.</summary>
    private protected void ClearRecords()
    {
        _records.Clear();
        LoadCount++;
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

    /// <summary>Reads the records over several frames, then invokes the callback. Stops if another load starts.</summary>
    private protected IEnumerator ReadRecordsOverFrames(XmlElement root, int recordsPerFrame, Action onFinished)
    {
        var (load, read) = (LoadCount, 0);
        foreach (var element in root.ChildNodes.OfType<XmlElement>())
        {
            ReadRecord(element);
            if (++read % recordsPerFrame != 0)
                continue;

            yield return null;
            if (load != LoadCount)
                yield break;
        }

        onFinished();
    }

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
