using GameEngine.GameData;
using GameEngine.Utils;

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

    private string XmlPath => $"Assets/Resources/Data/{name}/{name}XMLData.xml";

    /// <summary>Whether to call the callback even if the file is damaged. Records before the damage are kept in any case.</summary>
    private protected virtual bool InvokesCallbackIfDamaged => false;

    public void LoadFullData(Action? loadcallback, bool loadFromXML)
    {
        start_load = true;
        BeginLoad(loadFromXML);
        if (loadFromXML)
            LoadXml(loadcallback);
        else
            LoadBinary(loadcallback);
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
            DataFile.Save($"Assets/Resources/Data/{name}/{name}ParamData.bytes", content);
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
        if (XmlFile.Load(XmlPath)?["Data"] is not { } root)
        {
            GameLogger.Error("SaveFullDataEx Err");
            return;
        }

        start_load = true;
        BeginLoad(fromXml: true);
        ReadRecords(root);
        SaveFullData();
    }

    private void LoadXml(Action? callback)
    {
        if (XmlFile.Load(XmlPath)?["Data"] is not { } root)
        {
            callback?.Invoke();
        }
        else if (callback == null)
        {
            ReadRecords(root);
        }
        else
        {
            GameLogger.Warning($"{name}Data begin");
            ReadRecordsOverFrames(root, RecordsPerFrame, callback, "Data end");
        }
    }

    private void LoadBinary(Action? callback)
    {
        var path = $"Data/{name}/{name}ParamData.assetbundle";
        Loader.LoadBinary(path, asset =>
        {
            loadcomplete = true;
            var hasHeader = false;
            var isIntact = asset is not TextAsset text || DataFile.TryRead(path, text.Bytes, header, (reader, _) =>
            {
                hasHeader = true;
                ReadRecords(reader);
            });
            if (isIntact || (hasHeader && InvokesCallbackIfDamaged))
                callback?.Invoke();
        });
    }
}
