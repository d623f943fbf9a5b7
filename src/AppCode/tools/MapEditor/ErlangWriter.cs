namespace GameEngine.SceneNS;

/// <summary>Writes records and modules in Erlang, the language of the game's server.</summary>
internal static class ErlangWriter
{
    private const string GeneratedFileHeader = "%%Auto Create , Don't Edit%%";

    public static void WriteHeader(TextWriter output, string recordName, params ReadOnlySpan<(string Name, string Comment)> fields)
    {
        var guard = recordName.ToUpperInvariant() + "_HRL";
        output.WriteLine(GeneratedFileHeader);
        output.WriteLine($"-ifndef({guard}).");
        output.WriteLine($"-define({guard},true).");
        output.WriteLine($"-record({recordName}, {{");
        for (var i = 0; i < fields.Length; i++)
            output.WriteLine($"\t\t{fields[i].Name}{(i < fields.Length - 1 ? "," : "")}\t\t\t\t% {fields[i].Comment}");
        output.WriteLine("}).");
        output.WriteLine("-endif.");
    }

    /// <summary>Writes a module in which get/1 returns the record of a key, and list/0 returns all keys.</summary>
    /// <param name="rows">The comma-separated fields of each record, by key.</param>
    public static void WriteModule(TextWriter output, string recordName, IReadOnlyCollection<(int Key, string Values)> rows)
    {
        output.WriteLine(GeneratedFileHeader);
        output.WriteLine($"-module({recordName}).");
        output.WriteLine("-include_lib(\"utils/include/utils/log/app_logger.hrl\").");
        output.WriteLine("-export([get/1,list/0]).");
        foreach (var (key, values) in rows)
            output.WriteLine($"get({key}) -> {{{recordName},{values}}};");
        output.WriteLine("get(_ID0) -> ?WARNING(\"data not exist:~p\", [_ID0]), false.");
        output.WriteLine("list() -> [");
        var remaining = rows.Count;
        foreach (var (key, _) in rows)
            output.WriteLine(--remaining > 0 ? $"{key}," : $"{key}");
        output.WriteLine("].");
    }
}
