namespace GameEngine.SceneNS;

/// <summary>Records and modules of the language that the game's server is written in.</summary>
internal static class ErlangText
{
    private const string Head = "%%Auto Create , Don't Edit%%";

    public static void WriteHeader(TextWriter text, string record, params ReadOnlySpan<(string Name, string Comment)> fields)
    {
        var guard = record.ToUpperInvariant() + "_HRL";
        text.WriteLine(Head);
        text.WriteLine($"-ifndef({guard}).");
        text.WriteLine($"-define({guard},true).");
        text.WriteLine($"-record({record}, {{");
        for (var i = 0; i < fields.Length; i++)
            text.WriteLine($"\t\t{fields[i].Name}{(i < fields.Length - 1 ? "," : "")}\t\t\t\t% {fields[i].Comment}");
        text.WriteLine("}).");
        text.WriteLine("-endif.");
    }

    /// <summary>Writes a module that answers with the record of a key, and with all keys.</summary>
    /// <param name="rows">The values of each record after its name, by key.</param>
    public static void WriteModule(TextWriter text, string record, IReadOnlyCollection<(int Key, string Values)> rows)
    {
        text.WriteLine(Head);
        text.WriteLine($"-module({record}).");
        text.WriteLine("-include_lib(\"utils/include/utils/log/app_logger.hrl\").");
        text.WriteLine("-export([get/1,list/0]).");
        foreach (var (key, values) in rows)
            text.WriteLine($"get({key}) -> {{{record},{values}}};");
        text.WriteLine("get(_ID0) -> ?WARNING(\"data not exist:~p\", [_ID0]), false.");
        text.WriteLine("list() -> [");
        var left = rows.Count;
        foreach (var (key, _) in rows)
            text.WriteLine(--left > 0 ? $"{key}," : $"{key}");
        text.WriteLine("].");
    }
}
