/// <summary>Reads the scripts' tables of codes, such as the names of colours.</summary>
internal static class CodeTable
{
    /// <summary>Takes over all pairs in place of the present ones, as texts.</summary>
    public static void Fill(Dictionary<string, string> codes, ILuaTable table)
    {
        codes.Clear();
        foreach (var (key, value) in table.Pairs())
            codes[$"{key}"] = $"{value}";
    }
}
