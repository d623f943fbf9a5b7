namespace GameEngine.SceneNS;

/// <summary>Writes records and modules in Erlang, the language of the game's server.</summary>
internal static class ErlangWriter
{
    private const string Banner = "%%Auto Create , Don't Edit%%";

    public static void WriteHeader(TextWriter text, string record, params ReadOnlySpan<(string Name, string Comment)> fields)
    {
        var guard = record.ToUpperInvariant() + "_HRL";
        text.WriteLine(Banner);
        text.WriteLine($"-ifndef({guard}).");
        text.WriteLine($"-define({guard},true).");
        text.WriteLine($"-record({record}, {{");
        for (var i = 0; i < fields.Length; i++)
            text.WriteLine($"\t\t{fields[i].Name}{(i < fields.Length - 1 ? "," : "")}\t\t\t\t% {fields[i].Comment}");
        text.WriteLine("}).");
        text.WriteLine("-endif.");
    }

    /// <summary>Writes a module in which get/1 returns the record of a key, and list/0 returns all keys.</summary>
    /// <param name="rows">The comma-separated fields of each record, by key.</param>
    public static void WriteModule(TextWriter text, string record, IReadOnlyCollection<(int Key, string Values)> rows)
    {
        text.WriteLine(Banner);
        text.WriteLine($"-module({record}).");
        text.WriteLine("-include_lib(\"utils/include/utils/log/app_logger.hrl\").");
        text.WriteLine("-export([get/1,list/0]).");
        foreach (var (key, values) in rows)
            text.WriteLine($"get({key}) -> {{{record},{values}}};");
        text.WriteLine("get(_ID0) -> ?WARNING(\"data not exist:~p\", [_ID0]), false.");
        text.WriteLine("list() -> [");
        var remaining = rows.Count;
        foreach (var (key, _) in rows)
            text.WriteLine(--remaining > 0 ? $"{key}," : $"{key}");
        text.WriteLine("].");
    }
}
