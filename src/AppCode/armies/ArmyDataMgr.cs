using GameEngine.GameData;
using GameEngine.ResNS;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.CharaSLG;

/// <summary>
/// Base of the armies' tables: formations and figures' clips. The game reads their packed file, the editors the XML one.
/// Main thread only.
/// </summary>
/// <param name="name">The folder of the files, which also begins their names.</param>
/// <param name="head">Begins the packed file.</param>
public abstract class ArmyDataMgr<TData>(string name, string head) : RecordStore<TData>
    where TData : class, IStoredRecord, new()
{
    private const int RecordsInFrame = 20;

    /// <summary>Whether a load was ever begun.</summary>
    public bool start_load;

    /// <summary>Whether the file was found or missed. Only the callback tells that all of an XML file is read.</summary>
    public bool loadcomplete;
    public bool load_from_xml;

    private Action? _onLoaded;

    private string XmlPath => $"Assets/Resources/Data/{name}/{name}XMLData.xml";

    public void LoadFullData(Action? loadcallback, bool loadFromXML)
    {
        _onLoaded = loadcallback;
        if (loadFromXML)
            LoadXMLData();
        else
            LoadBinData();
    }

    /// <summary>Writes the editors' file.</summary>
    [LuaVisible(false)]
    public void SaveXMLData() => XmlFile.Save(WriteXml("Data", "NodeInfo"), XmlPath);

    /// <summary>Writes the game's file, or nothing, after an error line, when a record can't be read again.</summary>
    [LuaVisible(false)]
    public void SaveFullData()
    {
        try
        {
            var content = DataFile.Write(head, 1, WriteRecords);
            FileUtils.CreateBinFile($"Assets/Resources/Data/{name}/{name}ParamData.bytes", content);
        }
        catch (InvalidDataException error)
        {
            GameLogger.Error(error.Message);
        }
    }

    /// <summary>Writes the game's file from the editors'.</summary>
    [LuaVisible(false)]
    public void SaveFullDataEx()
    {
        if (!FileUtils.IsFileExists(XmlPath))
        {
            GameLogger.Error("SaveFullDataEx Err");
            return;
        }

        Begin(fromXml: true);
        loadcomplete = true;
        if (XmlFile.Load(XmlPath)?["Data"] is not { } root)
        {
            GameLogger.Error("SaveFullDataEx Err");
            return;
        }

        ReadRecords(root);
        SaveFullData();
    }

    /// <summary>Whether the callback comes although the file is damaged; what was read before the damage is kept.</summary>
    private protected virtual bool CallsAfterDamage => false;

    private void Begin(bool fromXml)
    {
        start_load = true;
        load_from_xml = fromXml;
        loadcomplete = false;
        ClearRecords();
    }

    private void LoadBinData()
    {
        Begin(fromXml: false);
        var load = Loads;
        var path = $"Data/{name}/{name}ParamData.assetbundle";
        ResManager.Instance.SimLoadRes(path, asset =>
        {
            if (load == Loads)
                Take(path, asset as TextAsset);
        });
    }

    private void Take(string path, TextAsset? asset)
    {
        loadcomplete = true;
        var isOurs = asset == null;
        var isWhole = asset == null || DataFile.Read(path, asset.Bytes, head, (reader, _) =>
        {
            isOurs = true;
            ReadRecords(reader);
        });
        if (isWhole || (isOurs && CallsAfterDamage))
            _onLoaded?.Invoke();
    }

    private void LoadXMLData()
    {
        Begin(fromXml: true);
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
            CoroutineMgr.instance.StartCorountine(ReadRecordsInSteps(root, RecordsInFrame, () =>
            {
                _onLoaded?.Invoke();
                GameLogger.Warning("Data end");
            }));
        }
    }
}
