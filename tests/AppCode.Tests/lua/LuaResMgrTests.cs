using AppCode.Tests.resources;
using GameEngine.ResNS;
using GameEngine.UpdateSys;
using LuaInterface;

namespace AppCode.Tests.lua;

public sealed class LuaResMgrTests : ResTest
{
    private static readonly string s_bitnessSuffix = nint.Size == 8 ? "_x64" : "_x32";
    private readonly LuaResMgr _scripts = LuaResMgr.instance;

    public LuaResMgrTests() => _scripts.destroy();

    public override void Dispose()
    {
        _scripts.destroy();
        LanguageDefine.instance.language = LanguageDefine.LanguageType.CHN;
        LuaLoader.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Scripts_AreLoadedFromPackagesInVersionList()
    {
        InitPackages("Data/Lua/luajitdata_gui_x64.assetbundle", "Data/Lua/luajitdata_gui_x32.assetbundle",
            "location_ENG/Data/Lua/luaData_ui_location_ENG.assetbundle", "Data/Lua/other.assetbundle");
        Pack($"Data/Lua/luajitdata{s_bitnessSuffix}.assetbundle", ("Main.lua", "return 'main'"), ("Same.lua", "return 'main'"));
        Pack($"Data/Lua/luajitdata_gui{s_bitnessSuffix}.assetbundle", ("View.lua", "return 'view'"), ("Same.lua", "return 'gui'"));
        Pack("Data/Lua/luaData.assetbundle", ("luaData.bytes", "\u0002\0\0\0" + Entry("common/proto/a", "old") + Entry("b", "")));
        Pack("Data/Lua/luaData_ui.assetbundle", ("luaData_ui.bytes", "\u0001\0\0\0" + Entry("common/proto/a", "new") + "rest"));
        Assert.True(Load());

        Assert.Equal(["", "gui"], _scripts.LuaJitABs.Keys);
        Assert.Equal("GameScript/View.lua", LuaLoader.FindFile("GameScript.View"));
        Assert.Equal("return 'main'"u8, LuaLoader.ReadFile("Same")!);
        Assert.Equal("new", _scripts.getProtoDataByName("a"));
        Assert.Equal("", _scripts.getProtoDataByName("c"));
        Assert.True(HasLogged("~~~~~ load proto failed in luaData 1 : common/proto/c"));

        // A new version list has arrived.
        InitPackages();
        Pack($"Data/Lua/luajitdata{s_bitnessSuffix}.assetbundle", ("Main.lua", "return 'newer'"));
        Assert.True(Load());
        Assert.Equal("return 'newer'"u8, LuaLoader.ReadFile("Main")!);

        _scripts.destroy();
        Assert.Null(LuaLoader.ReadFile("Main"));
        Assert.False(_scripts.getInitState());
    }

    [Fact]
    public void MissingOrDamagedPackage_IsRetriedOnNextLoad()
    {
        InitPackages();
        Pack($"Data/Lua/luajitdata{s_bitnessSuffix}.assetbundle", ("Main.lua", ""));
        Pack("Data/Lua/luaData.assetbundle", ("luaData.bytes", "\u0002\0\0\0" + Entry("a", "text")));
        Assert.False(Load());
        Assert.Equal("", _scripts.getProtoDataByName("a"));

        Pack("Data/Lua/luaData.assetbundle", ("luaData.bytes", "\0\0\0\0"));
        File.Delete(Path.Combine(Package, $"Data/Lua/luajitdata{s_bitnessSuffix}.assetbundle"));
        Assert.True(Load());
    }

    [Theory]
    [InlineData(LanguageDefine.LanguageType.CHN, "common common/DataHelper Config/ChnConfig Config GameScript GameScript/FBattle GameScript/FBattleClient")]
    [InlineData(LanguageDefine.LanguageType.ENG, "common common/DataHelper Config/ENGConfig Config/ChnConfig Config GameScript GameScript/FBattle GameScript/FBattleClient")]
    public void LuaSearchPaths_DependOnLanguage(LanguageDefine.LanguageType language, string paths)
    {
        LanguageDefine.instance.language = language;
        Assert.True(Load());
        Assert.True(Load());

        Assert.Equal($";{string.Concat(paths.Split(' ').Select(path => path + "/?.lua;"))}", LuaLoader.GetPackagePath());
    }

    private static string Entry(string path, string content) =>
        $"{(char)path.Length}{path}{(char)content.Length}\0\0\0{content}";

    private void InitPackages(params string[] paths) =>
        _scripts.InitPackagesInfo(paths.ToDictionary(path => path, path => new GameResVerEntry { filePath = path }), null);

    private bool Load()
    {
        var isDone = false;
        _scripts.handleLuaAsset(() => isDone = true);
        Until(() => isDone);
        return _scripts.getInitState();
    }
}
