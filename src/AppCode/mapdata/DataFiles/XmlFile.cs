using System.Text;
using System.Xml;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.GameData;

/// <summary>Reads and writes XML data files.</summary>
internal static class XmlFile
{
    /// <summary>Returns null if the file doesn't exist. If it is malformed, this logs an error and returns null, too.</summary>
    public static XmlDocument? Load(string path)
    {
        try
        {
            return ReadIfExists(path);
        }
        catch (XmlException error)
        {
            GameLogger.Error("读取出错啦: {0}, {1}", path, error.Message);
            return null;
        }
    }

    /// <summary>Returns null if the file doesn't exist. Throws if it is malformed.</summary>
    public static XmlDocument? ReadIfExists(string path)
    {
        if (!FileUtils.IsFileExists(path))
            return null;

        var document = new XmlDocument();
        document.Load(path);
        return document;
    }

    /// <summary>
    /// Writes a file and creates its folder if necessary. On failure, this logs an error, returns false and leaves the old file unchanged.
    /// </summary>
    public static bool Save(XmlDocument document, string path) => DataFile.Save(path, Serialize(document));

    /// <summary>Writes a file to an existing folder. On failure, this throws and leaves the old file unchanged.</summary>
    public static void Write(XmlDocument document, string path) => FileOperations.Write(path, Serialize(document), flushToDisk: true);

    private static byte[] Serialize(XmlDocument document)
    {
        using var stream = new MemoryStream();
        var settings = new XmlWriterSettings
        {
            Indent = true,
            Encoding = new UTF8Encoding(false),
            OmitXmlDeclaration = document.FirstChild is not XmlDeclaration,
        };
        using (var writer = XmlWriter.Create(stream, settings))
            document.Save(writer);
        return stream.ToArray();
    }
}
