using System.Reflection;

namespace Platform;

/// <summary>Calls component methods by name, for example for the events of animations.</summary>
internal static class MessageSender
{
    private const BindingFlags DeclaredMethodFlags =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <param name="argument">A string or an integer. Null calls a method without parameters.</param>
    public static bool Send(SceneObject target, string methodName, object? argument)
    {
        object[] values = argument == null ? [] : [argument];
        var types = Array.ConvertAll(values, static value => value.GetType());
        var received = false;
        foreach (var component in target.Components.ToArray())
        {
            if (FindMethod(component.GetType(), methodName, types) is not MethodInfo found)
                continue;

            received = true;
            component.InvokeSafely(receiver => found.Invoke(receiver, BindingFlags.DoNotWrapExceptions, null, values, null));
        }

        if (!received)
            GameConsole.Error($"{target.Name} has no receiver for the message {methodName}");
        return received;
    }

    private static MethodInfo? FindMethod(Type? type, string name, Type[] parameterTypes)
    {
        for (; type != null && type != typeof(Component); type = type.BaseType)
        {
            if (type.GetMethod(name, DeclaredMethodFlags, parameterTypes) is { } method && method.ReturnType == typeof(void))
                return method;
        }

        return null;
    }
}
