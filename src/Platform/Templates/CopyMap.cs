namespace Platform;

/// <summary>Leads from the objects and components of a tree to those of its copy.</summary>
internal sealed class CopyMap
{
    // By instance id, which is faster than by the object.
    private readonly Dictionary<int, EngineObject> _copies = [];
    private readonly Dictionary<object, object> _records = new(ReferenceEqualityComparer.Instance);

    public void Add(EngineObject original, EngineObject copy) => _copies[original.InstanceId] = copy;

    /// <summary>The copy of what is inside the tree; anything else is itself.</summary>
    public T? Find<T>(T? original) where T : EngineObject
    {
        if (original == null)
            return null;

        return _copies.TryGetValue(original.InstanceId, out var copy) ? (T)copy : original;
    }

    public void AddRecord(object original, object copy) => _records[original] = copy;

    /// <summary>The copy of a record that was met before.</summary>
    public object? FindRecord(object original) => _records.GetValueOrDefault(original);

    public void Clear()
    {
        _copies.Clear();
        _records.Clear();
    }
}
