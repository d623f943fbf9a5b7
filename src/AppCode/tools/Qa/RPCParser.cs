using System.Text;
using System.Text.Json;
using GameEngine.Utils;

namespace Test;

/// <summary>Parses JSON-RPC 2.0 requests, calls the requested methods and creates the responses.</summary>
internal sealed class RPCParser
{
    /// <summary>
    /// The result of methods whose response is sent later. <see cref="HandleMessage"/> then returns this string followed by the
    /// request's ID.
    /// </summary>
    public const string DeferredResult = "ignore";

    private readonly Dictionary<string, RpcMethod> _methods = [];

    public void addRpcMethod(string name, RpcMethod method) => _methods[name] = method;

    /// <summary>Returns the response; null if the message isn't a valid request.</summary>
    public string? HandleMessage(string json)
    {
        if (ParseRequest(json) is not var (method, parameters, id) || string.IsNullOrEmpty(method))
            return null;

        try
        {
            if (!_methods.TryGetValue(method, out var handler))
                throw new KeyNotFoundException($"There is no method {method}.");

            var result = handler(parameters);
            return result is DeferredResult ? $"{DeferredResult}{id}" : formatResponse(id, result);
        }
        catch (Exception failure)
        {
            var values = string.Concat(parameters.Select(static value => $"{value},"));
            GameLogger.Error($"errorKey:{method}\nparam:{values}\ninfo:{failure}");
            return FormatError(id, failure);
        }
    }

    public static string formatResponse(object? id, object? result) => Write(id, "result", result);

    private static string FormatError(object? id, Exception failure) =>
        Write(id, "error", new (string, object?)[] { ("code", 1), ("message", failure.ToString()) });

    private static string Write(object? id, string name, object? value)
    {
        var text = new StringBuilder("{\"jsonrpc\":\"2.0\",\"id\":");
        JsonValues.Write(text, id);
        text.Append($",\"{name}\":");
        JsonValues.Write(text, value);
        return text.Append('}').ToString();
    }

    private static (string? Method, List<object?> Parameters, object? Id)? ParseRequest(string json)
    {
        try
        {
            using var document = JsonDocument.Parse(json);
            var request = document.RootElement;
            return request.ValueKind != JsonValueKind.Object
                ? null
                : (Get(request, "method") as string, Get(request, "params") as List<object?> ?? [], Get(request, "id"));
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            // Strings with an unpaired surrogate cause an InvalidOperationException.
            return null;
        }
    }

    private static object? Get(JsonElement request, string name) => request.TryGetProperty(name, out var value) ? JsonValues.Read(value) : null;
}

/// <summary>Handles a test driver's request and returns the result.</summary>
internal delegate object? RpcMethod(List<object?> parameters);
