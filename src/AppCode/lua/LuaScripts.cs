namespace LuaInterface;

/// <summary>The Lua scripts that are embedded in this assembly.</summary>
internal static class LuaScripts
{
    public static byte[] Read(string file) => TryRead(file) ?? throw new FileNotFoundException("An embedded script is missing.", file);

    /// <summary>Returns null if there is no embedded script of this name.</summary>
    public static byte[]? TryRead(string file)
    {
        using var stream = typeof(LuaScripts).Assembly.GetManifestResourceStream(file);
        if (stream == null)
            return null;

        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return bytes;
    }
}
