using System.Text;
using LuaInterface;

namespace AppCode.Tests.lua;

public class LuaLoaderTests
{
    private readonly ScriptTest.TextPackage _first = new() { ["util.lua"] = "first" };
    private readonly ScriptTest.TextPackage _second = new() { ["util.lua"] = "second", ["MainLua.lua"] = "main" };

    [Theory]
    [InlineData("common.util", "common/util.lua", "first")]
    [InlineData("GameScript/util.lua", "GameScript/util.lua", "first")]
    [InlineData("GameScript/MainLua.LUA", "GameScript/MainLua.lua", "main")]
    [InlineData("none", "", null)]
    [InlineData("", "", null)]
    public void PackageLoader_FindsFiles_ByName(string name, string path, string? text)
    {
        var loader = new JitABLuaLoader([_first, _second]);

        Assert.Equal(path, loader.FindFile(name));
        Assert.Equal(text, loader.ReadFile(name) is { } bytes ? Encoding.UTF8.GetString(bytes) : null);
    }

    [Fact]
    public void SearchPaths_KeepOrder_AndIgnoreDuplicates()
    {
        var loader = new JitABLuaLoader([]);

        Assert.Equal(";", loader.GetPackagePath());
        Assert.True(loader.AddSearchPath("common", false));
        Assert.False(loader.AddSearchPath("common", false));
        Assert.True(loader.AddSearchPath("GameScript/FBattle", true));
        Assert.Equal(";GameScript/FBattle/?.lua;common/?.lua;", loader.GetPackagePath());
        Assert.Equal(
            "\n\tno file 'GameScript/FBattle/Foo.LUA.lua'\n\tno file 'common/Foo.LUA.lua'", loader.FindFileError("Foo.LUA"));
        Assert.Equal("/a/b", loader.FindFileError("/a/b"));
        Assert.False(loader.RemoveSearchPath("common"));
        Assert.True(loader.RemoveSearchPath("common/?.lua"));
        loader.Dispose();
        Assert.Equal(";", loader.GetPackagePath());
    }

    [Fact]
    public void DictionaryLoader_TriesSearchPatterns()
    {
        var loader = new IosABLuaLoader(new Dictionary<string, byte[]> { ["common/ui/login.lua"] = [7] });
        loader.AddSearchPath("Common", false);

        Assert.Equal("common/ui/login.lua", loader.FindFile("Common.UI.Login"));
        Assert.Equal("common/ui/login.lua", loader.FindFile("ui/Login.lua"));
        Assert.Equal([7], loader.ReadFile("ui.Login"));
        Assert.Null(loader.ReadFile("ui.Logout"));
    }
}
