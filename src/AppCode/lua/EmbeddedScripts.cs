namespace LuaInterface;

/// <summary>Reads the scripts of the folder Scripts, which are embedded in this assembly.</summary>
internal static class EmbeddedScripts
{
    public static byte[] Read(string file) => ReadOrNull(file) ?? throw new FileNotFoundException("An embedded script is missing.", file);

    public static byte[]? ReadOrNull(string file)
    {
        using var stream = typeof(EmbeddedScripts).Assembly.GetManifestResourceStream(file);
        if (stream == null)
            return null;

        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return bytes;
    }
}
