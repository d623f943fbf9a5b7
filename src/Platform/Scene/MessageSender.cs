using System.Reflection;

namespace Platform;

/// <summary>Calls methods that native code knows by name only.</summary>
internal static class MessageSender
{
    private const BindingFlags OwnMethods =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    public static bool Send(SceneObject target, string method, string text)
    {
        var received = false;
        foreach (var component in target.Components.ToArray())
        {
            if (FindMethod(component.GetType(), method) is not MethodInfo found)
                continue;

            received = true;
            component.Guard(receiver => found.CreateDelegate<Action<string>>(receiver)(text));
        }

        if (!received)
            GameConsole.Error($"{target.Name} has no receiver for the message {method}");
        return received;
    }

    private static MethodInfo? FindMethod(Type? type, string name)
    {
        for (; type != null && type != typeof(Component); type = type.BaseType)
        {
            if (type.GetMethod(name, OwnMethods, [typeof(string)]) is { } method && method.ReturnType == typeof(void))
                return method;
        }

        return null;
    }
}
