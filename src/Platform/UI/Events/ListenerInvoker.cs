using System.Globalization;
using System.Reflection;

namespace Platform;

/// <summary>Calls the listeners that templates store.</summary>
internal static class ListenerInvoker
{
    private const BindingFlags AnyMethod = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    /// <summary>Calls a listener. Exceptions are logged so that the other listeners are still called.</summary>
    public static void InvokeSafely<TListener, TValue>(TListener listener, in TValue value, Action<TListener, TValue> invoke)
    {
        try
        {
            invoke(listener, value);
        }
        catch (Exception exception)
        {
            GameConsole.LogException(exception is TargetInvocationException { InnerException: { } inner } ? inner : exception);
        }
    }

    /// <summary>Calls each listener's method, with the event's values if it has parameters.</summary>
    public static void Invoke(List<ListenerEntry> entries, params ReadOnlySpan<object?> values)
    {
        for (var i = 0; i < entries.Count; i++)
        {
            var entry = entries[i];
            if (entry.target == null || entry.method.Length == 0)
                continue;

            if (TryBind(entry, values, out var method, out var arguments))
                InvokeSafely((method, entry.target), arguments, static (call, arguments) => call.method.Invoke(call.target, arguments));
            else
                GameConsole.Error($"{entry.target} has no method {entry.method} for this listener.");
        }
    }

    private static bool TryBind(ListenerEntry entry, ReadOnlySpan<object?> values, out MethodInfo method, out object?[] arguments)
    {
        for (var type = entry.target!.GetType(); type != null; type = type.BaseType)
        {
            foreach (var candidate in type.GetMethods(AnyMethod | BindingFlags.DeclaredOnly))
            {
                if (MatchesName(candidate.Name, entry.method) && TryFillArguments(candidate.GetParameters(), entry, values, out arguments))
                {
                    method = candidate;
                    return true;
                }
            }
        }

        (method, arguments) = (null!, []);
        return false;
    }

    /// <summary>Whether a method has the given name, or is the setter of a property with that name.</summary>
    private static bool MatchesName(string methodName, string requestedName) =>
        methodName == requestedName
        || (methodName.StartsWith("set_", StringComparison.Ordinal) && methodName.AsSpan(4).SequenceEqual(requestedName));

    private static bool TryFillArguments(ParameterInfo[] parameters, ListenerEntry entry, ReadOnlySpan<object?> values, out object?[] arguments)
    {
        arguments = new object?[parameters.Length];
        if (parameters.Length == 0)
            return true;

        if (entry.argument is { } text)
            return parameters.Length == 1 && TryConvert(text, parameters[0].ParameterType, out arguments[0]);

        if (parameters.Length != values.Length)
            return false;

        for (var i = 0; i < parameters.Length; i++)
        {
            if (values[i] is { } value ? !parameters[i].ParameterType.IsInstanceOfType(value) : parameters[i].ParameterType.IsValueType)
                return false;
            arguments[i] = values[i];
        }

        return true;
    }

    private static bool TryConvert(string text, Type type, out object? value)
    {
        value = null;
        if (type == typeof(string))
            value = text;
        else if (type == typeof(int) && int.TryParse(text, CultureInfo.InvariantCulture, out var integer))
            value = integer;
        else if (type == typeof(float) && float.TryParse(text, CultureInfo.InvariantCulture, out var number))
            value = number;
        else if (type == typeof(bool) && bool.TryParse(text, out var flag))
            value = flag;
        return value != null;
    }
}
