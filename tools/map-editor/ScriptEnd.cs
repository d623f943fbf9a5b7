using System.Runtime.CompilerServices;

/// <summary>A script that ends in an exception gives the exit code 1.</summary>
internal static class ScriptEnd
{
    [ModuleInitializer]
    internal static void Watch() => AppDomain.CurrentDomain.UnhandledException += static (_, end) =>
    {
        Console.Error.WriteLine(end.ExceptionObject is MapException mistake ? mistake.Message : end.ExceptionObject);
        Environment.Exit(1);
    };
}
