namespace GameEngine.GameData;

/// <summary>
/// Base class of the stores of stories and guides. The game reads a binary file, the editors an XML file. Main thread only.
/// </summary>
public abstract partial class PresentationDataMgr<TData> : RecordStore<TData> where TData : class, IPresentationData, new()
{
    private readonly PresentationFormat _format;

    private protected PresentationDataMgr(PresentationFormat format) => _format = format;

    /// <summary>Adds a new record, which replaces an existing one with the same ID.</summary>
    public TData AddNewData(int id)
    {
        var data = new TData { Id = id };
        Store(id, data);
        SortData();
        return data;
    }
}
