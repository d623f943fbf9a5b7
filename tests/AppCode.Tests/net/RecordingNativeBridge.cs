using Plugins.Utils;

namespace AppCode.Tests.net;

/// <summary>Records all calls and returns prepared results.</summary>
internal sealed class RecordingNativeBridge : INativeBridge
{
    public List<string> Calls { get; } = [];

    public Dictionary<string, object?> Answers { get; } = [];

    public object? Call(string method, params object?[] args)
    {
        Calls.Add($"{method}({string.Join(", ", args.Select(value => value switch
        {
            null => "null",
            string text => $"'{text}'",
            _ => $"{value.GetType().Name} {value}",
        }))})");
        return Answers.GetValueOrDefault(method);
    }

    public string CallWithJson(string method, string argsJson) => Call(method, argsJson) as string ?? "";
}
