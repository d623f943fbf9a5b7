namespace GameEngine.SceneNS;

/// <summary>Reads the game's configuration tables, which are Lua modules. Main thread only.</summary>
internal static class ConfigTables
{
    /// <summary>Loads a module and returns its "Config" table. If there is none, logs a warning and returns null.</summary>
    public static ILuaTable? Load(string moduleName)
    {
        LuaScriptMgr.Instance.DoString($"require('{moduleName}')");
        return LuaScriptMgr.Instance.GetLuaTable(moduleName + ".Config");
    }

    private static int ToInt(object? value, string field) => DeterministicMath.Truncate(CastField<double>(value, field));

    private static T CastField<T>(object? value, string field) =>
        value is T found ? found : throw new InvalidDataException($"A row of the game's tables has an invalid {field}: {value ?? "nil"}");

    extension(ILuaTable table)
    {
        /// <summary>Returns the rows with their IDs, which are the table's keys.</summary>
        public IEnumerable<(int Id, ILuaTable Row)> Rows() =>
            table.Pairs().Select(static pair => (ToInt(pair.Key, "id"), CastField<ILuaTable>(pair.Value, "row")));

        /// <summary>Returns the rows regardless of their keys.</summary>
        public IEnumerable<ILuaTable> Items() => table.Pairs().Select(static pair => CastField<ILuaTable>(pair.Value, "row"));

        public int GetInt(string field) => ToInt(table[field], field);

        /// <summary>Returns null if the field is missing.</summary>
        public string? GetText(string field) => table[field] is { } value ? CastField<string>(value, field) : null;

        public ILuaTable GetTable(string field) => CastField<ILuaTable>(table[field], field);

        /// <summary>Returns an array of numbers, which is empty if the field is missing.</summary>
        public int[] GetInts(string field) =>
            table[field] is { } value ? [.. CastField<ILuaTable>(value, field).ToNumbers().Select(DeterministicMath.Truncate)] : [];
    }
}
