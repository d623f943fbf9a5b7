namespace GameEngine.Utils;

public static class GameLogger
{
    public static void Debug(object? message, params object?[] args) => GameConsole.Log(Format(message, args));

    public static void Info(object? message, params object?[] args) => GameConsole.Log(Format(message, args));

    public static void Warning(object? message, params object?[] args) => GameConsole.Warn(Format(message, args));

    public static void Error(object? message, params object?[] args) => GameConsole.Error(Format(message, args));

    public static void Except(object? message, params object?[] args) => GameConsole.Error(Format(message, args));

    private static string Format(object? message, object?[] args) =>
        args.Length == 0 ? $"{message}" : string.Format($"{message}", args);
}
