namespace GameEngine.GameData;

/// <summary>
/// Base of the stores of stories and guides. The game reads their packed file, the editors the XML one. Main thread only.
/// </summary>
public abstract partial class PresentationDataMgr<TData> : RecordStore<TData> where TData : class, IPresentationData, new()
{
    private readonly PresentationFormat _format;

    private protected PresentationDataMgr(PresentationFormat format) => _format = format;

    /// <summary>Stores a new record, in place of any of that id.</summary>
    public TData AddNewData(int id)
    {
        var data = new TData { Id = id };
        Store(id, data);
        SortData();
        return data;
    }
}
