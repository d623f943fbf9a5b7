namespace Platform;

/// <summary>Maps the objects, components and records of a tree to their copies.</summary>
internal sealed class CopyMap
{
    // By instance ID, which is faster than by object.
    private readonly Dictionary<int, EngineObject> _copies = [];
    private readonly Dictionary<object, object> _records = new(ReferenceEqualityComparer.Instance);

    public void Add(EngineObject original, EngineObject copy) => _copies[original.InstanceId] = copy;

    /// <summary>Returns the copy of an object inside the copied tree. Returns any other object itself.</summary>
    public T? Find<T>(T? original) where T : EngineObject
    {
        if (original == null)
            return null;

        return _copies.TryGetValue(original.InstanceId, out var copy) ? (T)copy : original;
    }

    public void AddRecord(object original, object copy) => _records[original] = copy;

    /// <summary>Returns the copy of a record, or null if it wasn't copied yet.</summary>
    public object? FindRecord(object original) => _records.GetValueOrDefault(original);

    public void Clear()
    {
        _copies.Clear();
        _records.Clear();
    }
}
