/// <summary>An object that a pool can reuse.</summary>
public interface IPoolable
{
    /// <summary>Resets the object to its initial state.</summary>
    void Clean();
}
