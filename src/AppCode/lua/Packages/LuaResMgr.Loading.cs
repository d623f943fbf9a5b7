using System.Collections;
using System.Text;
using GameEngine.UpdateSys;
using Plugins.Base;

namespace GameEngine.ResNS;

public sealed partial class LuaResMgr
{
    private const string JitStem = "luajitdata";
    private const string TextStem = "luaData";

    /// <summary>Scripts are compiled for the processor's width.</summary>
    private static readonly string s_width = nint.Size == 8 ? "_x64" : "_x32";

    /// <summary>The known packages of compiled scripts, and whether each has loaded. The main one has no name.</summary>
    private readonly Dictionary<string, bool> _scriptPackagesLoaded = [];

    /// <summary>The known packages of texts, and whether each has loaded. The main one has no name.</summary>
    private readonly Dictionary<string, bool> _textPackagesLoaded = [];

    private Action? _onLoaded;

    /// <summary>Learns from the server's version list which packages there are.</summary>
    /// <param name="configData">Has no effect.</param>
    public void InitPackagesInfo(Dictionary<string, GameResVerEntry> resVerDict, object? configData)
    {
        _scriptPackagesLoaded[""] = false;
        _textPackagesLoaded[""] = false;
        foreach (var path in resVerDict.Keys)
        {
            if (path.Contains("Data/Lua/" + JitStem))
                AddPackage(_scriptPackagesLoaded, path, JitStem, "_x");
            else if (path.Contains("Data/Lua/" + TextStem))
                AddPackage(_textPackagesLoaded, path, TextStem, path.Contains("_location") ? "_location" : ".assetbundle");
        }
    }

    /// <summary>Loads the packages that are still missing; <see cref="getInitState"/> tells whether all came.</summary>
    public void handleLuaAsset(Action? onLoaded)
    {
        _onLoaded = onLoaded;
        BaseCoroutineHelper.Instance.StartCoroutine(BeginLoadAllScripts());
    }

    /// <summary>Takes the name between the stem and the end of "stem_name_end".</summary>
    private static void AddPackage(Dictionary<string, bool> packages, string path, string stem, string ending)
    {
        var start = path.IndexOf(stem, StringComparison.Ordinal);
        var end = path.IndexOf(ending, start, StringComparison.Ordinal);
        start += stem.Length + 1;
        if (end > start)
            packages[path[start..end]] = false;
    }

    private static string PathOf(string stem, string package, string width) =>
        GetLuaResPath(package.Length == 0 ? stem + width : $"{stem}_{package}{width}");

    private IEnumerator BeginLoadAllScripts()
    {
        foreach (var name in Missing(_scriptPackagesLoaded))
        {
            var path = PathOf(JitStem, name, s_width);
            GameConsole.Log("Load LuaJit " + path);
            yield return ResManager.Instance.SimLoadAB(path, loaded => OnLoadLuaJit(path, name, loaded));
        }

        foreach (var name in Missing(_textPackagesLoaded))
        {
            var path = PathOf(TextStem, name, "");
            GameConsole.Log("Load Lua Bundle " + path);
            yield return ResManager.Instance.SimLoadAB(path, loaded => OnLoadLuaBundle(path, name, loaded));
        }

        CheckLuaScriptsAllLoaded();
    }

    private static string[] Missing(Dictionary<string, bool> packages) =>
        [.. packages.Where(static package => !package.Value).Select(static package => package.Key)];

    private void OnLoadLuaJit(string fullPath, string packName, EngineObject? obj)
    {
        if (obj is not Bundle bundle)
        {
            GameConsole.Error("load luajit failed " + fullPath);
            return;
        }

        _scriptPackagesLoaded[packName] = true;
        if (_scriptPackages.Remove(packName, out var old))
            ClosePackage(old);
        _scriptPackages[packName] = bundle;
        LuaLoader.Packages.Add(new LuaPackage(bundle));
    }

    /// <summary>Takes an earlier copy of a package away.</summary>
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
            ReadPackage(content);
        }
        catch (IOException exception)
        {
            GameConsole.Error($"load lua bundle failed 3 {fullPath}: {exception.Message}");
            return;
        }

        _textPackagesLoaded[packName] = true;
        GameConsole.Log("load lua bundle success " + fullPath);
    }

    /// <summary>Little-endian: the number of files, then each one's path with the length in front, its size and bytes.</summary>
    private void ReadPackage(byte[] content)
    {
        using var reader = new BinaryReader(new MemoryStream(content, writable: false), Encoding.UTF8);
        var count = reader.ReadInt32();
        for (var i = 0; i < count; i++)
        {
            var path = reader.ReadString();
            var size = reader.ReadInt32();
            if (size < 0 || size > content.Length - reader.BaseStream.Position)
                throw new EndOfStreamException($"{path} has no {size} bytes.");
            _textsByPath[path] = reader.ReadBytes(size);
        }
    }

    private void CheckLuaScriptsAllLoaded()
    {
        AddLuaPaths();
        _isComplete = !_scriptPackagesLoaded.ContainsValue(false) && !_textPackagesLoaded.ContainsValue(false);

        // The callback may begin the next load.
        var callback = _onLoaded;
        _onLoaded = null;
        callback?.Invoke();
    }
}
