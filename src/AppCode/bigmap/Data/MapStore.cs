using System.Xml;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.GameData;

/// <summary>
/// Base class of the stores for the overview, trade and audit maps. The game reads a binary file, the map editor an XML file. Main thread
/// only.
/// </summary>
/// <param name="name">Folder of the files, and beginning of their names.</param>
/// <param name="header">Header of the binary file.</param>
/// <param name="startMessage">Logged when the XML file is read over several frames.</param>
/// <param name="elementsPerFrame">Number of XML elements to read per frame.</param>
public abstract class MapStore(string name, string header, string startMessage, int elementsPerFrame)
{
    /// <summary>Whether a load has ever been started.</summary>
    public bool start_load;

    /// <summary>Whether the last load has ended. Remains false if an XML file is invalid.</summary>
    public bool loadcomplete;

    /// <summary>Whether the last load has read the XML file instead of the binary file.</summary>
    public bool load_from_xml;

    private readonly DataFileLoader _loader = new();
    private Action? _onLoaded;

    private string XmlPath => $"Assets/Resources/Data/{name}/{name}XMLData.xml";

    /// <param name="loadcallback">Called when everything has been read or the file doesn't exist, but not if the file is damaged.</param>
    public void LoadFullData(Action? loadcallback, bool loadFromXML = true)
    {
        start_load = true;
        _onLoaded = loadcallback;
        if (loadFromXML)
            LoadXMLData();
        else
            LoadBinData();
    }

    [LuaVisible(false)]
    public void LoadBinData()
    {
        BeginLoad(fromXml: false);
        var path = $"Data/{name}/{name}ParamData.assetbundle";
        _loader.LoadBinary(path, asset =>
        {
            loadcomplete = true;
            if (asset is not TextAsset text || DataFile.TryRead(path, text.Bytes, header, (reader, _) => Read(reader)))
                _onLoaded?.Invoke();
        });
    }

    /// <summary>Reads the map editor's XML file: immediately, or over several frames if there is a callback.</summary>
    [LuaVisible(false)]
    public void LoadXMLData()
    {
        BeginLoad(fromXml: true);
        if (!FileUtils.IsFileExists(XmlPath))
        {
            loadcomplete = true;
            _onLoaded?.Invoke();
        }
        else if (XmlFile.Load(XmlPath)?["Data"] is not { } root)
        {
            GameLogger.Error("读取出错啦: {0}", XmlPath);
        }
        else if (_onLoaded == null)
        {
            loadcomplete = root.ChildNodes.OfType<XmlElement>().All(TryRead);
        }
        else
        {
            GameLogger.Warning(startMessage);
            ReadOverFrames(root);
        }
    }

    /// <summary>Writes the map editor's XML file. If the file would be unreadable, logs an error instead.</summary>
    [LuaVisible(false)]
    public void SaveXMLData() => Save(() =>
    {
        var document = new XmlDocument();
        Write(document.AddChild("Data"));
        XmlFile.Save(document, XmlPath);
    });

    /// <summary>Writes the game's binary file. If the file would be unreadable, logs an error instead.</summary>
    [LuaVisible(false)]
    public void SaveFullData() =>
        Save(() => DataFile.Save($"Assets/Resources/Data/{name}/{name}ParamData.bytes", WriteFullData()));

    /// <summary>
    /// Converts the map editor's XML file to the game's binary file. Logs an error if the XML file is missing or invalid, or if it is read
    /// over several frames.
    /// </summary>
    [LuaVisible(false)]
    public void SaveFullDataEx()
    {
        if (FileUtils.IsFileExists(XmlPath))
        {
            LoadXMLData();
            if (loadcomplete)
            {
                SaveFullData();
                return;
            }
        }

        GameLogger.Error("SaveFullDataEx Err");
    }

    /// <summary>
    /// Returns the content of the game's binary file. Throws <see cref="InvalidDataException"/> if the file would be unreadable.
    /// </summary>
    [LuaVisible(false)]
    public byte[] WriteFullData() => DataFile.Write(header, 1, Write);

    /// <summary>Removes the current data before a load.</summary>
    private protected abstract void Clear();

    private protected abstract void Read(DataReader reader);

    private protected abstract void Write(BinaryWriter writer);

    /// <summary>
    /// Reads an element of the XML file. Throws <see cref="InvalidDataException"/> or <see cref="XmlException"/> if it is malformed.
    /// </summary>
    private protected abstract void Read(XmlElement element);

    /// <summary>Adds all elements to the root of the XML file.</summary>
    private protected abstract void Write(XmlElement root);

    private static void Save(Action write)
    {
        try
        {
            write();
        }
        catch (InvalidDataException error)
        {
            GameLogger.Error(error.Message);
        }
    }

    private void BeginLoad(bool fromXml)
    {
        _loader.Cancel();
        load_from_xml = fromXml;
        loadcomplete = false;
        Clear();
    }

    private void ReadOverFrames(XmlElement root)
    {
        var count = 0;
        _loader.ReadOverFrames(root, elementsPerFrame, element =>
        {
            if (!TryRead(element))
                _loader.Cancel();
            else if (elementsPerFrame > 1)
                GameLogger.Info("{0}:{1}", count++ % elementsPerFrame, element.Name);
        }, () =>
        {
            loadcomplete = true;
            _onLoaded?.Invoke();
            GameLogger.Warning("Data end");
        });
    }

    private bool TryRead(XmlElement element)
    {
        try
        {
            Read(element);
            return true;
        }
        catch (Exception error) when (error is InvalidDataException or XmlException)
        {
            GameLogger.Error("读取出错啦: {0}, {1}", XmlPath, error.Message);
            return false;
        }
    }
}
