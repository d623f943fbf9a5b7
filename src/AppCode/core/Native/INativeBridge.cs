namespace Plugins.Utils;

/// <summary>The functions that the app's native layer provides for the game. Main thread only.</summary>
public interface INativeBridge
{
    /// <summary>Calls a method by its name.</summary>
    /// <exception cref="MissingMethodException">There is no such method.</exception>
    object? Call(string method, params object?[] args);

    /// <summary>Calls a service of the app store or the operating system. Returns an empty string for unknown services.</summary>
    string CallWithJson(string method, string argsJson);
}

/// <summary>Holds the native layer, which the program sets before the game starts.</summary>
public static class NativeBridge
{
    /// <summary>Provides basic features: dialogs, version information and quitting.</summary>
    public static INativeBridge? AppServices { get; set; }

    /// <summary>Provides phone features, such as sharing and push messages. Null on desktops.</summary>
    public static INativeBridge? PhoneServices { get; set; }
}
