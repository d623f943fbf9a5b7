namespace GameEngine.SceneNS;

/// <summary>Reads the game's configuration tables, which are Lua modules. Main thread only.</summary>
internal static class GameTable
{
    /// <summary>Loads a module and returns its "Config" table. If there is none, logs a warning and returns null.</summary>
    public static ILuaTable? Require(string module)
    {
        LuaScriptMgr.Instance.DoString($"require('{module}')");
        return LuaScriptMgr.Instance.GetLuaTable(module + ".Config");
    }

    private static int ToInt(object? value, string field) => Numbers.Truncate(To<double>(value, field));

    private static T To<T>(object? value, string field) =>
        value is T found ? found : throw new InvalidDataException($"A row of the game's tables has an invalid {field}: {value ?? "nil"}");

    extension(ILuaTable table)
    {
        /// <summary>Returns the rows with their IDs, which are the table's keys.</summary>
        public IEnumerable<(int Id, ILuaTable Row)> Rows() =>
            table.Pairs().Select(static pair => (ToInt(pair.Key, "id"), To<ILuaTable>(pair.Value, "row")));

        /// <summary>Returns the rows regardless of their keys.</summary>
        public IEnumerable<ILuaTable> Items() => table.Pairs().Select(static pair => To<ILuaTable>(pair.Value, "row"));

        public int GetInt(string field) => ToInt(table[field], field);

        /// <summary>Returns null if the field is missing.</summary>
        public string? GetText(string field) => table[field] is { } value ? To<string>(value, field) : null;

        public ILuaTable GetTable(string field) => To<ILuaTable>(table[field], field);

        /// <summary>Returns an array of numbers, which is empty if the field is missing.</summary>
        public int[] GetInts(string field) =>
            table[field] is { } value ? [.. To<ILuaTable>(value, field).ToNumbers().Select(Numbers.Truncate)] : [];
    }
}
