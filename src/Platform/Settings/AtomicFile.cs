namespace Platform;

/// <summary>Replaces a file atomically: after a crash or with a full disk, the old file is still intact.</summary>
internal static class AtomicFile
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
