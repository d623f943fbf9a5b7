using System.Collections;
using System.Xml;

namespace GameEngine.GameData;

/// <summary>Base of the stores that keep records by id, in the order in which the ids were first stored. Main thread only.</summary>
public abstract class RecordStore<TData> where TData : class, IStoredRecord, new()
{
    private readonly OrderedDictionary<int, TData> _datas = [];

    private protected RecordStore()
    {
    }

    private protected IReadOnlyList<TData> Records => _datas.Values;

    /// <summary>Counts loads: what arrives for an older one is dropped.</summary>
    private protected int Loads { get; private set; }

    public TData? GetData(int id) => _datas.GetValueOrDefault(id);

    public bool IsDataExsit(int id) => _datas.ContainsKey(id);

    public int GetDataNum() => _datas.Count;

    /// <param name="order">The place in the store, from 0.</param>
    public TData? GetDataByOrder(int order) => order >= 0 && order < _datas.Count ? _datas.GetAt(order).Value : null;

    public void RemoveData(int id) => _datas.Remove(id);

    /// <summary>Takes the place of any record of the new id. Throws when there is none of the old one.</summary>
    public void ChangeDataID(int old_id, int new_id)
    {
        var data = _datas[old_id];
        data.Id = new_id;
        _datas.Remove(old_id);
        _datas[new_id] = data;
        SortData();
    }

    /// <summary>Puts the records in the order of their ids.</summary>
    public void SortData()
    {
        var sorted = _datas.OrderBy(static entry => entry.Key).ToArray();
        _datas.Clear();
        foreach (var (id, data) in sorted)
            _datas.Add(id, data);
    }

    private protected void Store(int id, TData data) => _datas[id] = data;

    /// <summary>Begins a load.</summary>
    private protected void ClearRecords()
    {
        _datas.Clear();
        Loads++;
    }

    /// <summary>Reads the records and their number in front of them. What was read before the end of a cut file is kept.</summary>
    private protected void ReadRecords(DataReader reader)
    {
        for (var left = reader.ReadInt32(); left > 0; left--)
        {
            var data = new TData();
            data.Read(reader);
            Store(data.Id, data);
        }
    }

    private protected void WriteRecords(BinaryWriter writer) => writer.WriteList(Records, static (to, data) => data.Write(to));

    private protected void ReadRecords(XmlElement root)
    {
        foreach (var element in root.ChildNodes.OfType<XmlElement>())
            ReadRecord(element);
    }

    /// <summary>Reads some records a frame, then calls. The next load ends it.</summary>
    private protected IEnumerator ReadRecordsInSteps(XmlElement root, int inFrame, Action end)
    {
        var (load, read) = (Loads, 0);
        foreach (var element in root.ChildNodes.OfType<XmlElement>())
        {
            ReadRecord(element);
            if (++read % inFrame != 0)
                continue;

            yield return null;
            if (load != Loads)
                yield break;
        }

        end();
    }

    /// <summary>A document with all records.</summary>
    private protected XmlDocument WriteXml(string root, string item)
    {
        var document = new XmlDocument();
        var list = document.AddChild(root);
        foreach (var data in Records)
            data.Write(list.AddChild(item));
        return document;
    }

    private void ReadRecord(XmlElement element)
    {
        var data = new TData();
        data.Read(element);
        Store(data.Id, data);
    }
}
