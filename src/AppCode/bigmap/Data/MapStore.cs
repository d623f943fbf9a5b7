using System.Collections;
using System.Xml;
using GameEngine.ResNS;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.GameData;

/// <summary>
/// Base of the stores of the overview, trade and audit maps. The game reads their packed file, the editors the XML one.
/// Main thread only.
/// </summary>
/// <param name="folder">Where the files lie.</param>
/// <param name="name">Begins the files' names.</param>
/// <param name="head">Begins the packed file.</param>
/// <param name="greeting">Said when the XML file is read in steps.</param>
/// <param name="elementsInFrame">Read in one step.</param>
public abstract class MapStore(string folder, string name, string head, string greeting, int elementsInFrame)
{
    /// <summary>Whether a load was ever begun.</summary>
    public bool start_load;

    /// <summary>Whether the last load has ended, well or not.</summary>
    public bool loadcomplete;
    public bool load_from_xml;

    private Action? _onLoaded;

    /// <summary>Counts loads: what arrives for an older one is dropped.</summary>
    private int _load;

    private string XmlPath => $"Assets/Resources/Data/{folder}/{name}XMLData.xml";

    /// <param name="loadcallback">Called when all is read, or there is no such file; a damaged one keeps it from coming.</param>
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
        Begin(fromXml: false);
        var load = _load;
        var path = $"Data/{folder}/{name}ParamData.assetbundle";
        ResManager.Instance.SimLoadRes(path, asset =>
        {
            if (load != _load)
                return;

            loadcomplete = true;
            if (asset is not TextAsset text || DataFile.Read(path, text.Bytes, head, (reader, _) => Read(reader)))
                _onLoaded?.Invoke();
        });
    }

    /// <summary>Reads the editors' file: at once, or in steps when somebody waits for the end.</summary>
    [LuaVisible(false)]
    public void LoadXMLData()
    {
        Begin(fromXml: true);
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
            GameLogger.Warning(greeting);
            CoroutineMgr.instance.StartCorountine(ReadInSteps(root));
        }
    }

    /// <summary>Writes the editors' file, or nothing, after an error line, when a record can't be read again.</summary>
    [LuaVisible(false)]
    public void SaveXMLData() => Save(() =>
    {
        var document = new XmlDocument();
        Write(document.AddChild("Data"));
        XmlFile.Save(document, XmlPath);
    });

    /// <summary>Writes the game's file, or nothing, as <see cref="SaveXMLData"/>.</summary>
    [LuaVisible(false)]
    public void SaveFullData() =>
        Save(() => FileUtils.CreateBinFile($"Assets/Resources/Data/{folder}/{name}ParamData.bytes", WriteFullData()));

    /// <summary>Writes the game's file from the editors', if that is there and can be read at once.</summary>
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

    /// <summary>The content of the game's file. Throws <see cref="InvalidDataException"/> when a record can't be read again.</summary>
    [LuaVisible(false)]
    public byte[] WriteFullData() => DataFile.Write(head, 1, Write);

    /// <summary>Empties what a load fills anew.</summary>
    private protected abstract void Clear();

    private protected abstract void Read(DataReader reader);

    private protected abstract void Write(BinaryWriter writer);

    /// <summary>Takes one element of the editors' file. Throws <see cref="InvalidDataException"/> or <see cref="XmlException"/> when it is malformed.</summary>
    private protected abstract void Read(XmlElement element);

    /// <summary>Adds all elements.</summary>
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

    private void Begin(bool fromXml)
    {
        _load++;
        load_from_xml = fromXml;
        loadcomplete = false;
        Clear();
    }

    private IEnumerator ReadInSteps(XmlElement root)
    {
        var (load, read) = (_load, 0);
        foreach (var element in root.ChildNodes.OfType<XmlElement>())
        {
            if (!TryRead(element))
                yield break;

            if (elementsInFrame > 1)
                GameLogger.Info("{0}:{1}", read, element.Name);
            if (++read < elementsInFrame)
                continue;

            read = 0;
            yield return null;
            if (load != _load)
                yield break;
        }

        loadcomplete = true;
        _onLoaded?.Invoke();
        GameLogger.Warning("Data end");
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
