using System.Collections;
using System.Text;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Base;
using Plugins.Utils;

namespace GameEngine.ResNS;

/// <summary>
/// Loads two kinds of packages: those with compiled scripts stay open, and those with text files are read into memory.
/// </summary>
[LuaVisible]
public sealed class LuaResMgr
{
    private const string ProtoFolder = "common/proto/";
    private const string ScriptPackagePrefix = "luajitdata";
    private const string TextPackagePrefix = "luaData";

    private static readonly int[] s_encodingKey = [83, 22, 139, 47, 201, 96, 178];

    /// <summary>The file name suffix of compiled scripts, which differ between 32-bit and 64-bit processes.</summary>
    private static readonly string s_bitnessSuffix = nint.Size == 8 ? "_x64" : "_x32";

    private readonly Dictionary<string, Bundle> _scriptPackages = [];
    private readonly Dictionary<string, byte[]> _textsByPath = [];

    /// <summary>Names of the packages with compiled scripts, and whether each has loaded. The main package's name is empty.</summary>
    private readonly Dictionary<string, bool> _isScriptPackageLoaded = [];

    /// <summary>Names of the packages with text files, and whether each has loaded. The main package's name is empty.</summary>
    private readonly Dictionary<string, bool> _isTextPackageLoaded = [];

    /// <summary>The folder from which text files are read if a package can't be loaded.</summary>
    private string? _textFolder;

    private bool _hasAddedSearchPaths;
    private bool _areAllPackagesLoaded;
    private Action? _onLoaded;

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
    public bool getInitState() => _areAllPackagesLoaded;

    /// <summary>The source of a protocol buffer schema; empty if it doesn't exist.</summary>
    public string getProtoDataByName(string name)
    {
        var key = ProtoFolder + name;
        if (_areAllPackagesLoaded)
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

    /// <summary>Closes all packages. To load them again, call <see cref="InitPackagesInfo"/> first.</summary>
    public void destroy()
    {
        foreach (var package in _scriptPackages.Values)
            ClosePackage(package);
        _scriptPackages.Clear();
        _isScriptPackageLoaded.Clear();
        _isTextPackageLoaded.Clear();
        _textsByPath.Clear();
        _hasAddedSearchPaths = false;
        _areAllPackagesLoaded = false;
        _textFolder = null;
    }

    /// <summary>Collects the package names from the server's version list.</summary>
    /// <param name="configData">Unused.</param>
    public void InitPackagesInfo(Dictionary<string, GameResVerEntry> resVerDict, object? configData)
    {
        _isScriptPackageLoaded[""] = false;
        _isTextPackageLoaded[""] = false;
        foreach (var path in resVerDict.Keys)
        {
            if (path.Contains("Data/Lua/" + ScriptPackagePrefix))
                AddPackageName(_isScriptPackageLoaded, path, ScriptPackagePrefix, "_x");
            else if (path.Contains("Data/Lua/" + TextPackagePrefix))
                AddPackageName(_isTextPackageLoaded, path, TextPackagePrefix, path.Contains("_location") ? "_location" : ".assetbundle");
        }
    }

    /// <summary>Loads all packages that aren't loaded yet. If one of them fails, <see cref="getInitState"/> remains false.</summary>
    public void handleLuaAsset(Action? onLoaded)
    {
        _onLoaded = onLoaded;
        BaseCoroutineHelper.Instance.StartCoroutine(BeginLoadAllScripts());
    }

    /// <summary>Adds the folders that appear in error messages for missing scripts.</summary>
    private void AddLuaPaths()
    {
        if (_hasAddedSearchPaths)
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
        _hasAddedSearchPaths = true;
    }

    private static void AddSearchPath(string path) => LuaLoader.AddSearchPath(path.Replace('\\', '/'), false);

    /// <summary>Adds the name between the prefix and the suffix of a path, such as "battle" in "luajitdata_battle_x64".</summary>
    private static void AddPackageName(Dictionary<string, bool> packages, string path, string prefix, string suffix)
    {
        var start = path.IndexOf(prefix, StringComparison.Ordinal);
        var end = path.IndexOf(suffix, start, StringComparison.Ordinal);
        start += prefix.Length + 1;
        if (end > start)
            packages[path[start..end]] = false;
    }

    private static string GetPackagePath(string stem, string package, string suffix) =>
        GetLuaResPath(package.Length == 0 ? stem + suffix : $"{stem}_{package}{suffix}");

    private IEnumerator BeginLoadAllScripts()
    {
        foreach (var name in GetUnloadedPackageNames(_isScriptPackageLoaded))
        {
            var path = GetPackagePath(ScriptPackagePrefix, name, s_bitnessSuffix);
            GameConsole.Log("Load LuaJit " + path);
            yield return ResManager.Instance.SimLoadAB(path, loaded => OnLoadLuaJit(path, name, loaded));
        }

        foreach (var name in GetUnloadedPackageNames(_isTextPackageLoaded))
        {
            var path = GetPackagePath(TextPackagePrefix, name, "");
            GameConsole.Log("Load Lua Bundle " + path);
            yield return ResManager.Instance.SimLoadAB(path, loaded => OnLoadLuaBundle(path, name, loaded));
        }

        CheckLuaScriptsAllLoaded();
    }

    private static string[] GetUnloadedPackageNames(Dictionary<string, bool> packages) =>
        [.. packages.Where(static package => !package.Value).Select(static package => package.Key)];

    private void OnLoadLuaJit(string fullPath, string packName, EngineObject? obj)
    {
        if (obj is not Bundle bundle)
        {
            GameConsole.Error("load luajit failed " + fullPath);
            return;
        }

        _isScriptPackageLoaded[packName] = true;
        if (_scriptPackages.Remove(packName, out var old))
            ClosePackage(old);
        _scriptPackages[packName] = bundle;
        LuaLoader.Packages.Add(new LuaPackage(bundle));
    }

    /// <summary>Closes a package and removes it from the script loader.</summary>
    private static void ClosePackage(Bundle bundle)
    {
        for (var i = LuaLoader.Packages.Count - 1; i >= 0; i--)
        {
            if (LuaLoader.Packages[i] is LuaPackage package && package.Bundle == bundle)
                LuaLoader.Packages.RemoveAt(i);
        }

        bundle.Close(destroyAssets: true);
    }

    private void OnLoadLuaBundle(string fullPath, string packName, EngineObject? obj)
    {
        if (obj is not Bundle bundle)
        {
            GameConsole.Error("load lua bundle failed " + fullPath);
            return;
        }

        var content = AssetBundleExtend.GetMainAsset(bundle, "") is TextAsset text ? text.Bytes : null;
        bundle.Close(destroyAssets: true);
        if (content == null)
        {
            GameConsole.Error("load lua bundle failed 2 " + fullPath);
            return;
        }

        try
        {
            ReadTextPackage(content);
        }
        catch (IOException exception)
        {
            GameConsole.Error($"load lua bundle failed 3 {fullPath}: {exception.Message}");
            return;
        }

        _isTextPackageLoaded[packName] = true;
        GameConsole.Log("load lua bundle success " + fullPath);
    }

    /// <summary>Reads the number of files, then each file's length-prefixed path, size and content. Integers are little-endian.</summary>
    private void ReadTextPackage(byte[] content)
    {
        using var reader = new BinaryReader(new MemoryStream(content, writable: false), Encoding.UTF8);
        var count = reader.ReadInt32();
        for (var i = 0; i < count; i++)
        {
            var path = reader.ReadString();
            var size = reader.ReadInt32();
            if (size < 0 || size > content.Length - reader.BaseStream.Position)
                throw new EndOfStreamException($"The size of {path} is invalid: {size}");
            _textsByPath[path] = reader.ReadBytes(size);
        }
    }

    private void CheckLuaScriptsAllLoaded()
    {
        AddLuaPaths();
        _areAllPackagesLoaded = !_isScriptPackageLoaded.ContainsValue(false) && !_isTextPackageLoaded.ContainsValue(false);

        // Clear the field first, since the callback may start another load.
        var callback = _onLoaded;
        _onLoaded = null;
        callback?.Invoke();
    }
}

/// <summary>A script package that is loaded from an asset bundle.</summary>
internal sealed class LuaPackage(Bundle bundle) : ILuaPackage
{
    private readonly HashSet<string> _fileNames = [.. bundle.AssetNames];

    public Bundle Bundle { get; } = bundle;

    public bool Has(string file) => _fileNames.Contains(file);

    public byte[]? Read(string file)
    {
        var script = Bundle.Load<TextAsset>(file);
        if (script == null)
            return null;

        // Each script is read only once, so free the asset.
        script.DestroyNow();
        return script.Bytes;
    }
}
