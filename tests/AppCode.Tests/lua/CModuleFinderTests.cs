using System.Runtime.InteropServices;
using LuaInterface.Native;

namespace AppCode.Tests.lua;

public class CModuleFinderTests : ScriptTest
{
    private readonly string _programFolder = Directory.CreateTempSubdirectory().FullName;
    private readonly string _installedFile;

    public CModuleFinderTests()
    {
        var searchPath = (string)Run("return package.cpath")!;
        _installedFile = searchPath.Split(';').Select(static pattern => pattern.Replace("?", "lpeg")).First(File.Exists);
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(_programFolder, recursive: true);
    }

    [Fact]
    public void Module_IsLoadedFromProgramFolder_BeforeSystem()
    {
        Assert.Equal(GetOpener(_installedFile), FindOpener(_installedFile));

        var ownFile = Path.Combine(Directory.CreateDirectory(_programFolder + "/lua/5.1").FullName, "lpeg.so");
        File.Copy(_installedFile, ownFile);
        Assert.Equal(GetOpener(ownFile), FindOpener(_installedFile));
    }

    [Fact]
    public void Modules_AreNotSearched_InWorkingDirectory() =>
        Assert.All(((string)Run("return package.cpath")!).Split(';'), static pattern => Assert.True(Path.IsPathRooted(pattern)));

    private nint FindOpener(string searchPath) => CModuleFinder.FindOpenFunction(_programFolder, searchPath, "lpeg", "lpeg");

    private static nint GetOpener(string file) => NativeLibrary.GetExport(NativeLibrary.Load(file), "luaopen_lpeg");
}
