using System.Text;

namespace Plugins.Utils;

/// <summary>Writes the tools' text files: UTF-8 without a BOM, with the platform's line endings. Can be used on any thread.</summary>
internal static class TextFile
{
    private static readonly Encoding s_encoding = new UTF8Encoding(false);

    /// <summary>Writes a file into an existing folder. If that throws, the old file remains.</summary>
    public static void Write(string path, Action<TextWriter> write)
    {
        using var content = new MemoryStream();
        using (var text = new StreamWriter(content, s_encoding))
            write(text);
        FileOperations.Write(path, content.ToArray(), flushToDisk: true);
    }
}
