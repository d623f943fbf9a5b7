namespace Platform;

/// <summary>Replaces files so that a crash or a full disk leaves the old one.</summary>
internal static class SafeFile
{
    public static void Write(string path, byte[] bytes)
    {
        var beside = path + ".new";
        using (var stream = new FileStream(beside, FileMode.Create, FileAccess.Write))
        {
            stream.Write(bytes);
            stream.Flush(flushToDisk: true);
        }

        File.Move(beside, path, overwrite: true);
    }
}
