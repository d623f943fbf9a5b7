using System.Runtime.CompilerServices;
using System.Xml;

/// <summary>Prints an unhandled exception and exits with code 1.</summary>
internal static class ScriptErrorHandler
{
    [ModuleInitializer]
    internal static void Register() => AppDomain.CurrentDomain.UnhandledException += static (_, arguments) =>
    {
        Console.Error.WriteLine(arguments.ExceptionObject switch
        {
            MapException error => error.Message,
            XmlException { SourceUri: { } file } error => $"{new Uri(file).LocalPath} can't be read. {error.Message}",
            var error => error,
        });
        Environment.Exit(1);
    };
}
