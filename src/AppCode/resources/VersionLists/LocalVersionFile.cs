using System.Security.Cryptography;
using System.Text;
using Plugins.Utils;

namespace GameEngine.UpdateSys;

/// <summary>
/// Stores the versions of the local files between sessions: a version list, preceded by a line with its MD5 to detect damage.
/// </summary>
internal static class LocalVersionFile
{
    /// <summary>The hexadecimal MD5 and the line feed.</summary>
    private const int HeaderLength = 33;

    /// <exception cref="InvalidDataException">The file is damaged.</exception>
    public static GameVersionData Read(string path)
    {
        var bytes = File.ReadAllBytes(path);
        if (bytes.Length < HeaderLength || !bytes.AsSpan().StartsWith(ComputeDigest(bytes)))
            throw new InvalidDataException($"{path} is damaged.");
        return GameVersionEntryUtils.LoadVersionsInfoFromStr(Encoding.UTF8.GetString(bytes.AsSpan(HeaderLength)));
    }

    /// <summary>Logs an error and returns false if the file can't be written. The old file is kept in that case.</summary>
    public static bool Write(string path, GameVersionData data)
    {
        var text = new StringBuilder().Append(' ', HeaderLength - 1).Append('\n');
        GameVersionEntryUtils.WriteList(data, text);

        // Written in chunks, since converting the text to one long string would take longer than everything else.
        using var stream = new MemoryStream(text.Length);
        using (var writer = new StreamWriter(stream, leaveOpen: true))
            writer.Write(text);

        // ASCII text fills the buffer exactly, so it needn't be copied.
        var bytes = stream.Length == stream.Capacity ? stream.GetBuffer() : stream.ToArray();
        ComputeDigest(bytes).CopyTo(bytes, 0);
        return FileUtils.CreateBinFile(path, bytes);
    }

    private static byte[] ComputeDigest(byte[] fileBytes) =>
        Encoding.ASCII.GetBytes(Convert.ToHexStringLower(MD5.HashData(fileBytes.AsSpan(HeaderLength))));
}
