namespace LuaInterface;

/// <summary>The scripts of this layer itself, which are part of the program.</summary>
internal static class LuaScripts
{
    public static byte[] Read(string file) => TryRead(file) ?? throw new FileNotFoundException("A script of the program is missing.", file);

    /// <summary>None for a file that is no script of this layer.</summary>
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
