using System.Runtime.CompilerServices;
using System.Xml;

/// <summary>Prints an unhandled exception and exits with code 1.</summary>
internal static class ScriptErrorHandler
{
    [ModuleInitializer]
    internal static void Register() => AppDomain.CurrentDomain.UnhandledException += static (_, end) =>
    {
        Console.Error.WriteLine(end.ExceptionObject switch
        {
            MapException mistake => mistake.Message,
            XmlException { SourceUri: { } file } damage => $"{new Uri(file).LocalPath} can't be read. {damage.Message}",
            var fault => fault,
        });
        Environment.Exit(1);
    };
}
