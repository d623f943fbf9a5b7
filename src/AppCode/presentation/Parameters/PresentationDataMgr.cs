namespace GameEngine.GameData;

/// <summary>
/// Base of the stores of stories and guides: all records by their id, in the order in which the ids were first stored.
/// The game reads their packed file, the editors the XML one. Main thread only.
/// </summary>
public abstract partial class PresentationDataMgr<TData> where TData : class, IPresentationData, new()
{
    private readonly PresentationFormat _format;
    private readonly OrderedDictionary<int, TData> _datas = [];

    private protected PresentationDataMgr(PresentationFormat format) => _format = format;

    public TData? GetData(int id) => _datas.GetValueOrDefault(id);

    public bool IsDataExsit(int id) => _datas.ContainsKey(id);

    public int GetDataNum() => _datas.Count;

    /// <param name="order">The place in the store, from 0.</param>
    public TData? GetDataByOrder(int order) => order >= 0 && order < _datas.Count ? _datas.GetAt(order).Value : null;

    /// <summary>Stores a new record, in place of any of that id.</summary>
    public TData AddNewData(int id)
    {
        var data = new TData { Id = id };
        _datas[id] = data;
        SortData();
        return data;
    }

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
        var sorted = _datas.Values.OrderBy(static data => data.Id).ToArray();
        _datas.Clear();
        foreach (var data in sorted)
            _datas.Add(data.Id, data);
    }
}
