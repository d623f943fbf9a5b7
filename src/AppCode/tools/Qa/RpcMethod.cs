namespace Test;

/// <summary>Answers a request of a test driver.</summary>
internal delegate object? RpcMethod(List<object?> parameters);
