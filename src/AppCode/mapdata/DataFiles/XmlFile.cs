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
        if (!FileUtils.IsFileExists(path))
            return null;

        try
        {
            var document = new XmlDocument();
            document.Load(path);
            return document;
        }
        catch (XmlException error)
        {
            GameLogger.Error("读取出错啦: {0}, {1}", path, error.Message);
            return null;
        }
    }

    /// <summary>Writes a whole file; the old one stays when that fails, which is logged.</summary>
    public static bool Save(XmlDocument document, string path)
    {
        using var stream = new MemoryStream();
        var settings = new XmlWriterSettings { Indent = true, Encoding = new UTF8Encoding(false) };
        using (var writer = XmlWriter.Create(stream, settings))
            document.Save(writer);
        return FileUtils.CreateBinFile(path, stream.ToArray());
    }
}
