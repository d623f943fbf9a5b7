using System.Security.Cryptography;
using System.Text;
using Plugins.Utils;

namespace GameEngine.UpdateSys;

/// <summary>
/// Keeps the versions of the player's files between runs: a version list below a line with its digest, by which a damaged
/// file is noticed.
/// </summary>
internal static class LocalVersionFile
{
    /// <summary>The digest's digits and the line feed.</summary>
    private const int HeadLength = 33;

    /// <exception cref="InvalidDataException">The file is damaged.</exception>
    public static GameVersionData Read(string path)
    {
        var bytes = File.ReadAllBytes(path);
        if (bytes.Length < HeadLength || !bytes.AsSpan().StartsWith(DigestOf(bytes)))
            throw new InvalidDataException($"{path} is damaged.");
        return GameVersionEntryUtils.LoadVersionsInfoFromStr(Encoding.UTF8.GetString(bytes.AsSpan(HeadLength)));
    }

    /// <summary>False, after an error line, when the file can't be written; the old one then stays.</summary>
    public static bool Write(string path, GameVersionData data)
    {
        var text = new StringBuilder().Append(' ', HeadLength - 1).Append('\n');
        GameVersionEntryUtils.WriteList(data, text);

        // Piece by piece: one long text would take longer than all the rest.
        using var stream = new MemoryStream(text.Length);
        using (var writer = new StreamWriter(stream, leaveOpen: true))
            writer.Write(text);

        // Plain paths fill the stream to the end, which saves a copy.
        var bytes = stream.Length == stream.Capacity ? stream.GetBuffer() : stream.ToArray();
        DigestOf(bytes).CopyTo(bytes, 0);
        return FileUtils.CreateBinFile(path, bytes);
    }

    private static byte[] DigestOf(byte[] file) =>
        Encoding.ASCII.GetBytes(Convert.ToHexStringLower(MD5.HashData(file.AsSpan(HeadLength))));
}
