/// <summary>An object that is used again and again.</summary>
public interface IPoolable
{
    /// <summary>Makes the object as it was when it was new.</summary>
    void Clean();
}
