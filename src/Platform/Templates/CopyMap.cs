namespace Platform;

/// <summary>Maps the objects, components and records of a tree to their copies.</summary>
internal sealed class CopyMap
{
    // The ID is a faster key than the object itself.
    private readonly Dictionary<int, EngineObject> _copiesByInstanceId = [];
    private readonly Dictionary<object, object> _recordCopies = new(ReferenceEqualityComparer.Instance);

    public void Add(EngineObject original, EngineObject copy) => _copiesByInstanceId[original.InstanceId] = copy;

    /// <summary>Returns the copy of an object that belongs to the copied tree, and any other object itself.</summary>
    public T? GetCopyOrOriginal<T>(T? original) where T : EngineObject
    {
        if (original == null)
            return null;

        return _copiesByInstanceId.TryGetValue(original.InstanceId, out var copy) ? (T)copy : original;
    }

    public void AddRecord(object original, object copy) => _recordCopies[original] = copy;

    /// <summary>Returns the copy of a record, or null if it wasn't copied yet.</summary>
    public object? FindRecordCopy(object original) => _recordCopies.GetValueOrDefault(original);

    public void Clear()
    {
        _copiesByInstanceId.Clear();
        _recordCopies.Clear();
    }
}
