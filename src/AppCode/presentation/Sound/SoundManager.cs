using System.Globalization;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Common;

namespace GameEngine.SoundNS;

/// <summary>Plays all sounds for the scripts. A restart of the game stops them. Main thread only.</summary>
[LuaVisible]
public static partial class SoundManager
{
    /// <summary>Creates and starts the sound runtime, which may throw. Tests replace this function.</summary>
    internal static Func<ISoundRuntime> s_makeRuntime = static () => new SoundRuntime(Engine.Current.Sound, Engine.Current.Random);

    /// <summary>Unknown events that have already been logged.</summary>
    private static readonly HashSet<string> s_unknownEvents = [];

    private static readonly PerRun<ISoundRuntime> s_runtime = new(static () => s_makeRuntime(), static runtime =>
    {
        runtime.Dispose();
        (s_areBanksReady, s_isOpen, s_banksByPack) = (false, true, null);
        s_unknownEvents.Clear();
    });

    private static bool s_areBanksReady;

    /// <summary>Names of the banks that wait for a content pack, by the pack's ID.</summary>
    private static Dictionary<int, List<string>>? s_banksByPack;
    private static bool s_isOpen = true;

    /// <summary>Whether sounds can be played. Scripts set this with <see cref="SetOpen"/>.</summary>
    public static bool Open => s_isOpen;

    /// <summary>Null until the sound has been started successfully.</summary>
    internal static ISoundRuntime? Runtime => s_runtime.ValueOrNull;

    internal static bool CanPlay => s_areBanksReady && s_isOpen;

    /// <summary>Starts the sound and loads the banks that the scripts list. Can be called again after a failure.</summary>
    public static void Init()
    {
        if (s_areBanksReady)
            return;

        try
        {
            _ = s_runtime.Value;
        }
        catch (Exception error)
        {
            GameLogger.Error("The sound can't start: {0}", error.Message);
            return;
        }

        LuaScriptMgr.Instance.DoString("require 'Config/Audio/AudioBankList'");
        using (var list = LuaScriptMgr.Instance.GetLuaTable("AudioBankList"))
        {
            foreach (var (key, names) in list?.Pairs() ?? [])
                TakeBanks(Convert.ToString(key, CultureInfo.InvariantCulture)!, names as ILuaTable);
        }

        s_areBanksReady = true;
    }

    /// <summary>Loads the banks that have waited for a content pack.</summary>
    public static void LoadBanksInDLC(int dlcId)
    {
        if (s_areBanksReady && s_banksByPack?.Remove(dlcId, out var names) == true)
            names.ForEach(Runtime!.LoadBank);
    }

    /// <summary>Turns the sound on or off. Turning it off stops all events, and turning it on doesn't resume them.</summary>
    public static void SetOpen(bool open)
    {
        if (!open)
            Runtime?.StopBus(MasterBus);
        s_isOpen = open;
    }

    /// <param name="key">ID of a content pack, or any other string.</param>
    private static void TakeBanks(string key, ILuaTable? list)
    {
        using (list)
        {
            var names = (list?.ToArray() ?? []).Select(static name => Convert.ToString(name, CultureInfo.InvariantCulture)!);
            var isNumber = int.TryParse(key, NumberStyles.Integer, CultureInfo.InvariantCulture, out var pack);
            var isHere = isNumber && (pack == 0 || DLCManager.Instance.GetDLCState(pack) == DLCManager.DLC_STATE_DOWNLOADED);
            if (!Driver.IS_MINI_PACK || isHere)
            {
                foreach (var name in names)
                    Runtime!.LoadBank(name);
                return;
            }

            s_banksByPack ??= [];
            s_banksByPack.GetOrMake(pack).AddRange(names);
        }
    }
}
