namespace Platform;

/// <summary>Something that a frame task can wait for by handing it out.</summary>
public interface IWaitable
{
    bool IsDone { get; }
}
