using GameEngine.GameData;
using GameEngine.ResNS;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.CharaSLG;

/// <summary>
/// Base class for loading and saving army data, such as formations and animation clips. The game reads binary files. The army
/// editor, a separate program, uses XML. Main thread only.
/// </summary>
/// <param name="name">The folder and the first part of the file names.</param>
/// <param name="header">The identifier at the start of the binary file.</param>
public abstract class ArmyDataMgr<TData>(string name, string header) : RecordStore<TData>
    where TData : class, IStoredRecord, new()
{
    private const int RecordsPerFrame = 20;

    /// <summary>Whether the data was ever requested.</summary>
    public bool start_load;

    /// <summary>Whether the file has been loaded or is known to be missing. Only the callback reports that all records are read.</summary>
    public bool loadcomplete;

    /// <summary>Whether the current data was loaded from the army editor's XML file.</summary>
    public bool load_from_xml;

    private Action? _onLoaded;

    private string XmlPath => $"Assets/Resources/Data/{name}/{name}XMLData.xml";

    /// <summary>Whether to call the callback even if the file is damaged. Records before the damage are kept in any case.</summary>
    private protected virtual bool InvokesCallbackIfDamaged => false;

    public void LoadFullData(Action? loadcallback, bool loadFromXML)
    {
        _onLoaded = loadcallback;
        if (loadFromXML)
            LoadXMLData();
        else
            LoadBinData();
    }

    /// <summary>Writes the XML file for the army editor.</summary>
    [LuaVisible(false)]
    public void SaveXMLData() => XmlFile.Save(CreateXmlDocument("Data", "NodeInfo"), XmlPath);

    /// <summary>Writes the game's binary file. If a record is invalid, logs an error and writes nothing.</summary>
    [LuaVisible(false)]
    public void SaveFullData()
    {
        try
        {
            var content = DataFile.Write(header, 1, WriteRecords);
            FileUtils.CreateBinFile($"Assets/Resources/Data/{name}/{name}ParamData.bytes", content);
        }
        catch (InvalidDataException error)
        {
            GameLogger.Error(error.Message);
        }
    }

    /// <summary>Converts the army editor's XML file to the game's binary file.</summary>
    [LuaVisible(false)]
    public void SaveFullDataEx()
    {
        if (!FileUtils.IsFileExists(XmlPath))
        {
            GameLogger.Error("SaveFullDataEx Err");
            return;
        }

        BeginLoading(fromXml: true);
        loadcomplete = true;
        if (XmlFile.Load(XmlPath)?["Data"] is not { } root)
        {
            GameLogger.Error("SaveFullDataEx Err");
            return;
        }

        ReadRecords(root);
        SaveFullData();
    }

    private void BeginLoading(bool fromXml)
    {
        start_load = true;
        load_from_xml = fromXml;
        loadcomplete = false;
        ClearRecords();
    }

    private void LoadBinData()
    {
        BeginLoading(fromXml: false);
        var load = LoadCount;
        var path = $"Data/{name}/{name}ParamData.assetbundle";
        ResManager.Instance.SimLoadRes(path, asset =>
        {
            if (load == LoadCount)
                OnFileLoaded(path, asset as TextAsset);
        });
    }

    private void OnFileLoaded(string path, TextAsset? asset)
    {
        loadcomplete = true;
        var hasHeader = false;
        var isIntact = asset == null || DataFile.TryRead(path, asset.Bytes, header, (reader, _) =>
        {
            hasHeader = true;
            ReadRecords(reader);
        });
        if (isIntact || (hasHeader && InvokesCallbackIfDamaged))
            _onLoaded?.Invoke();
    }

    private void LoadXMLData()
    {
        BeginLoading(fromXml: true);
        loadcomplete = true;
        if (XmlFile.Load(XmlPath)?["Data"] is not { } root)
        {
            _onLoaded?.Invoke();
        }
        else if (_onLoaded == null)
        {
            ReadRecords(root);
        }
        else
        {
            GameLogger.Warning($"{name}Data begin");
            CoroutineMgr.instance.StartCorountine(ReadRecordsOverFrames(root, RecordsPerFrame, () =>
            {
                _onLoaded?.Invoke();
                GameLogger.Warning("Data end");
            }));
        }
    }
}
