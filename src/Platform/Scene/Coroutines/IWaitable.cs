namespace Platform;

/// <summary>Something that a coroutine can yield to wait for.</summary>
public interface IWaitable
{
    bool IsDone { get; }
}
