using System.Text;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.ResNS;

/// <summary>
/// Brings the scripts into memory: packages of compiled scripts, which stay open, and packages of texts that scripts read.
/// </summary>
[LuaVisible]
public sealed partial class LuaResMgr
{
    private const string ProtoFolder = "common/proto/";

    private static readonly int[] s_encodingKey = [83, 22, 139, 47, 201, 96, 178];

    private readonly Dictionary<string, Bundle> _scriptPackages = [];
    private readonly Dictionary<string, byte[]> _textsByPath = [];

    /// <summary>Where texts are read from while no package is loaded.</summary>
    private string? _textFolder;

    private bool _hasAddedPaths;
    private bool _isComplete;

    private LuaResMgr()
    {
    }

    public static LuaResMgr instance { get; } = new();

    /// <summary>What the server list says; for the scripts only.</summary>
    public bool useJit { get; set; }

    /// <summary>The open packages of compiled scripts, by name.</summary>
    [LuaVisible(false)]
    public IReadOnlyDictionary<string, Bundle> LuaJitABs => _scriptPackages;

    /// <summary>The texts of all packages, by path.</summary>
    [LuaVisible(false)]
    public IReadOnlyDictionary<string, byte[]> LuaPathDict => _textsByPath;

    [LuaVisible(false)]
    public static string GetLuaResPath(string name, string? secondLangStrLower = null) => $"Data/Lua/{name}.assetbundle";

    /// <summary>Changes bytes in place, so that they can't be read at a glance; a second time changes them back.</summary>
    public static void encode(ref byte[] bytes) => decode(ref bytes);

    public static void decode(ref byte[] bytes)
    {
        for (var i = 0; i < bytes.Length; i++)
            bytes[i] ^= (byte)s_encodingKey[i % s_encodingKey.Length];
    }

    /// <summary>Whether the last load has brought all packages.</summary>
    public bool getInitState() => _isComplete;

    /// <summary>The text of a message definition; empty when there is none.</summary>
    public string getProtoDataByName(string name)
    {
        var key = ProtoFolder + name;
        if (_isComplete)
        {
            if (_textsByPath.TryGetValue(key, out var bytes))
                return Encoding.UTF8.GetString(bytes);

            GameLogger.Warning("~~~~~ load proto failed in luaData 1 : " + key);
            return "";
        }

        var file = _textFolder + key;
        if (FileUtils.IsFileExists(file) && FileUtils.ReadBinFromFile(file) is { } content)
            return Encoding.UTF8.GetString(content);

        GameLogger.Warning("~~~~~ load proto failed in luaData 2 : " + key);
        return "";
    }

    /// <summary>Closes all packages; a new load begins afresh.</summary>
    public void destroy()
    {
        foreach (var package in _scriptPackages.Values)
            ClosePackage(package);
        _scriptPackages.Clear();
        _scriptPackagesLoaded.Clear();
        _textPackagesLoaded.Clear();
        _textsByPath.Clear();
        _hasAddedPaths = false;
        _isComplete = false;
        _textFolder = null;
    }

    /// <summary>Lets the scripts' loader know the folders that scripts may name.</summary>
    private void AddLuaPaths()
    {
        if (_hasAddedPaths)
            return;

        _textFolder = Engine.Current.Folders.Package + "/Lua/";
        AddSearchPath("common");
        AddSearchPath("common/DataHelper");
        var language = LanguageDefine.instance;
        if (language.language != LanguageDefine.LanguageType.CHN)
            AddSearchPath($"Config/{language.languageStr}Config");
        AddSearchPath("Config/ChnConfig");
        AddSearchPath("Config");
        AddSearchPath("GameScript");
        AddSearchPath("GameScript/FBattle");
        AddSearchPath("GameScript/FBattleClient");
        _hasAddedPaths = true;
    }

    private static void AddSearchPath(string path) => LuaLoader.AddSearchPath(path.Replace('\\', '/'), false);
}
