using System.Text;

namespace Plugins.Utils;

/// <summary>Texts that tools make: UTF-8 without a mark, lines as the platform ends them. Any thread.</summary>
internal static class TextFile
{
    private static readonly Encoding s_encoding = new UTF8Encoding(false);

    /// <summary>Writes a whole file into a folder that is there; on a failure, which is thrown, the old file stays.</summary>
    public static void Write(string path, Action<TextWriter> write)
    {
        using var content = new MemoryStream();
        using (var text = new StreamWriter(content, s_encoding))
            write(text);
        FileWork.Write(path, content.ToArray());
    }
}
