namespace Test;

/// <summary>Handles a test driver's request and returns the result.</summary>
internal delegate object? RpcMethod(List<object?> parameters);
