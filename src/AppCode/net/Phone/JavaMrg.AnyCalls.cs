namespace GameEngine.Utils;

public sealed partial class JavaMrg
{
    /// <summary>Calls a native method without converting the arguments.</summary>
    public void Call(string methodName, params object?[] args) => _phone?.Call(methodName, args);

    /// <summary>Calls a native method and returns its string.</summary>
    /// <param name="typeList">Comma-separated types that the arguments are converted to: "bool", "int", "float" or "string".</param>
    public string callJavaFunction(string funcName, string typeList, object?[]? args) =>
        _phone != null && TryConvert(typeList, args, "callJavaFunction typeList Error", out var converted)
            ? CallText(funcName, converted)
            : "";

    /// <inheritdoc cref="callJavaFunction"/>
    public void callJavaFunctionVoid(string funcName, string typeList, object?[]? args)
    {
        if (_phone != null && TryConvert(typeList, args, "callJavaFunctionVoid typeList Error", out var converted))
            _phone.Call(funcName, converted);
    }

    private static bool TryConvert(string typeList, object?[]? args, string error, out object?[] converted)
    {
        converted = [];
        if (args is not { Length: > 0 })
            return true;

        var types = typeList.Split(',');
        if (types.Length != args.Length)
        {
            GameLogger.Error(error);
            return false;
        }

        converted = types.Zip(args, Convert).ToArray();
        return true;
    }

    private static object? Convert(string type, object? value) => type switch
    {
        "bool" => System.Convert.ToBoolean(value),
        "int" => System.Convert.ToInt32(value),
        "float" => value,
        "string" => value?.ToString(),
        _ => null,
    };
}
