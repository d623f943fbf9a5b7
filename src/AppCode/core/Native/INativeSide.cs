namespace Plugins.Utils;

/// <summary>The system's own side of the app, as the game calls it. Main thread only.</summary>
public interface INativeSide
{
    /// <summary>Calls a method by its name.</summary>
    /// <exception cref="MissingMethodException">There is no such method.</exception>
    object? Call(string method, params object?[] args);

    /// <summary>Calls the shop's and the system's services behind it, whose answer is a text, empty for unknown ones.</summary>
    string CallByJson(string method, string argsJson);
}
