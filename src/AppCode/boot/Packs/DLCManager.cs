using System.Globalization;
using Plugins.Common;

namespace GameEngine.UpdateSys;

/// <summary>
/// Manages the optional content packs. A small package has to download them; a full package contains them all. Main thread only.
/// </summary>
[LuaVisible]
public sealed partial class DLCManager
{
    public const string KEY_LOCAL_FLAG = "dlcVersion";
    public const string KEY_SERVER_FLAG = "dlcFlag";

    public const int DLC_STATE_NOTEXIST = -1;
    public const int DLC_STATE_NOTDOWNLOADED = 0;
    public const int DLC_STATE_DOWNLOADING = 1;
    public const int DLC_STATE_DOWNLOADED = 2;

    /// <summary>Downloads without showing the progress.</summary>
    public const int DLC_DOWNLOAD_BACKGROUND = 0;

    /// <summary>The player waits and sees the progress in megabytes.</summary>
    public const int DLC_DOWNLOAD_PAUSE = 1;

    /// <summary>The player waits and sees the progress as a percentage.</summary>
    public const int DLC_DOWNLOAD_FORCE_WAIT = 2;

    public const int CODE_SUCCESS = 0;
    public const int CODE_DOWNLOADING = 1;
    public const int CODE_HAS_DOWNLOADED = 2;
    public const int CODE_ERROR_DLC_ID = 3;
    public const int CODE_DOWNLOAD_FAILED = 4;
    public const int CODE_STOP = 5;
    public const int CODE_DESTORY = 6;

    private const int PackCount = 60;

    private static readonly PerRun<DLCManager> s_instance = new(static () => new DLCManager(), static manager => manager.Destroy());

    /// <summary>The available packs with their sizes in bytes.</summary>
    private readonly Dictionary<int, long> _sizesByPack = [];

    private DLCManager()
    {
    }

    public static DLCManager Instance => s_instance.Value;

    /// <summary>The lowest bit says whether the server offers packs. The other bits are unused.</summary>
    public ulong ServerVersionFlag { get; private set; }

    /// <summary>Bit mask of the downloaded packs. The lowest bit stands for pack 1.</summary>
    public ulong LocalVersionFlag { get; private set; }

    public static void Release() => s_instance.End();

    public void InitLocalVersionInfo(GameVersionConfigData? config) => LocalVersionFlag = ReadFlag(config, KEY_LOCAL_FLAG);

    public void InitServerVersionInfo(Dictionary<string, GameResVerEntry> resVerDict, GameVersionConfigData? config)
    {
        if (config == null)
            return;

        ServerVersionFlag = ReadFlag(config, KEY_SERVER_FLAG);
        if (!Driver.IS_MINI_PACK || (ServerVersionFlag & 1) == 0)
            return;

        for (var id = 1; id <= PackCount; id++)
            _sizesByPack[id] = 0;

        // Files of type 10 are downloaded with the first pack, but don't count toward its size.
        foreach (var entry in resVerDict.Values)
        {
            if (entry.resType > 10 && _sizesByPack.ContainsKey(entry.PackId))
                _sizesByPack[entry.PackId] += entry.byteSize;
        }
    }

    /// <summary>Returns one of the DLC_STATE_ constants.</summary>
    public int GetDLCState(int dlcId)
    {
        if (!Driver.IS_MINI_PACK)
            return DLC_STATE_DOWNLOADED;
        if (!_sizesByPack.ContainsKey(dlcId))
            return DLC_STATE_NOTEXIST;
        if (_currentPack?.id == dlcId)
            return DLC_STATE_DOWNLOADING;
        return (LocalVersionFlag & FlagOf(dlcId)) != 0 ? DLC_STATE_DOWNLOADED : DLC_STATE_NOTDOWNLOADED;
    }

    /// <summary>Size in bytes; 0 in a full package.</summary>
    public long GetDLCSize(int dlcId) => _sizesByPack.GetValueOrDefault(dlcId);

    private static ulong FlagOf(int dlcId) => 1UL << (dlcId - 1);

    private static ulong ReadFlag(GameVersionConfigData? config, string key) =>
        ulong.TryParse(config?.GetValue(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var flag) ? flag : 0;
}
