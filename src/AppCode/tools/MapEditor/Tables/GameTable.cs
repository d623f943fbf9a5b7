namespace GameEngine.SceneNS;

/// <summary>The game's tables of settings, which its scripts hold, read into records. Main thread only.</summary>
internal static class GameTable
{
    /// <summary>Finds a module's table "Config"; none, after a warning, when it has no such table.</summary>
    public static ILuaTable? Require(string module)
    {
        LuaScriptMgr.Instance.DoString($"require('{module}')");
        return LuaScriptMgr.Instance.GetLuaTable(module + ".Config");
    }

    extension(ILuaTable table)
    {
        /// <summary>The rows with their ids.</summary>
        public IEnumerable<(int Id, ILuaTable Row)> Rows() =>
            table.Pairs().Select(static pair => (ToInt(pair.Key, "id"), To<ILuaTable>(pair.Value, "row")));

        /// <summary>The rows, whatever their keys are.</summary>
        public IEnumerable<ILuaTable> Items() => table.Pairs().Select(static pair => To<ILuaTable>(pair.Value, "row"));

        public int GetInt(string field) => ToInt(table[field], field);

        /// <summary>None where there is none.</summary>
        public string? GetText(string field) => table[field] is { } value ? To<string>(value, field) : null;

        public ILuaTable GetTable(string field) => To<ILuaTable>(table[field], field);

        /// <summary>An array of numbers; an absent one is empty.</summary>
        public int[] GetInts(string field) =>
            table[field] is { } value ? [.. To<ILuaTable>(value, field).ToNumbers().Select(Numbers.Truncate)] : [];
    }

    private static int ToInt(object? value, string field) => Numbers.Truncate(To<double>(value, field));

    private static T To<T>(object? value, string field) =>
        value is T found ? found : throw new InvalidDataException($"A row of the game's tables has a wrong {field}: {value ?? "nil"}");
}
