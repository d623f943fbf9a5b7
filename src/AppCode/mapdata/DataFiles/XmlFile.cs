using System.Text;
using System.Xml;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.GameData;

/// <summary>The editors' XML files.</summary>
internal static class XmlFile
{
    /// <summary>None when there is no such file, or, after an error line, when it is malformed.</summary>
    public static XmlDocument? Load(string path)
    {
        try
        {
            return Read(path);
        }
        catch (XmlException error)
        {
            GameLogger.Error("读取出错啦: {0}, {1}", path, error.Message);
            return null;
        }
    }

    /// <summary>None when there is no such file; a malformed one is thrown.</summary>
    public static XmlDocument? Read(string path)
    {
        if (!FileUtils.IsFileExists(path))
            return null;

        var document = new XmlDocument();
        document.Load(path);
        return document;
    }

    /// <summary>Writes a whole file and makes its folder; the old one stays when that fails, which is logged.</summary>
    public static bool Save(XmlDocument document, string path) => FileUtils.CreateBinFile(path, ContentOf(document));

    /// <summary>Writes a whole file into a folder that is there; on a failure, which is thrown, the old one stays.</summary>
    public static void Write(XmlDocument document, string path) => FileWork.Write(path, ContentOf(document));

    private static byte[] ContentOf(XmlDocument document)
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
