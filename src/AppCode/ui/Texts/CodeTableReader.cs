/// <summary>Reads the scripts' tables of codes, such as the names of colors.</summary>
internal static class CodeTableReader
{
    /// <summary>Replaces the dictionary's contents with the pairs of a script table, converted to strings.</summary>
    public static void Fill(Dictionary<string, string> codes, ILuaTable table)
    {
        codes.Clear();
        foreach (var (key, value) in table.Pairs())
            codes[$"{key}"] = $"{value}";
    }
}
