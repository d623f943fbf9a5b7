using System.Text;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.ResNS;

/// <summary>Loads the script packages: those with compiled scripts stay open, and those with text files are read into memory.</summary>
[LuaVisible]
public sealed partial class LuaResMgr
{
    private const string ProtoFolder = "common/proto/";

    private static readonly int[] s_encodingKey = [83, 22, 139, 47, 201, 96, 178];

    private readonly Dictionary<string, Bundle> _scriptPackages = [];
    private readonly Dictionary<string, byte[]> _textsByPath = [];

    /// <summary>The folder from which text files are read until the packages have loaded.</summary>
    private string? _textFolder;

    private bool _hasAddedPaths;
    private bool _isComplete;

    private LuaResMgr()
    {
    }

    public static LuaResMgr instance { get; } = new();

    /// <summary>A setting from the server list. Only scripts use it.</summary>
    public bool useJit { get; set; }

    /// <summary>The open packages of compiled scripts, by package name.</summary>
    [LuaVisible(false)]
    public IReadOnlyDictionary<string, Bundle> LuaJitABs => _scriptPackages;

    /// <summary>The text files of all packages, by path.</summary>
    [LuaVisible(false)]
    public IReadOnlyDictionary<string, byte[]> LuaPathDict => _textsByPath;

    [LuaVisible(false)]
    public static string GetLuaResPath(string name, string? secondLangStrLower = null) => $"Data/Lua/{name}.assetbundle";

    /// <summary>Obfuscates the bytes in place. Calling it again restores them.</summary>
    public static void encode(ref byte[] bytes) => decode(ref bytes);

    public static void decode(ref byte[] bytes)
    {
        for (var i = 0; i < bytes.Length; i++)
            bytes[i] ^= (byte)s_encodingKey[i % s_encodingKey.Length];
    }

    /// <summary>Whether all packages have loaded.</summary>
    public bool getInitState() => _isComplete;

    /// <summary>The source of a protocol buffer schema; empty if it doesn't exist.</summary>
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

    /// <summary>Closes all packages, so that they can be loaded again.</summary>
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

    /// <summary>Adds the folders that appear in error messages for missing scripts.</summary>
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
