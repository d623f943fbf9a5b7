using GameEngine.UpdateSys;
using Plugins.Base;
using Plugins.Common;
using Plugins.Utils;

namespace AppCode.Tests.resources;

public sealed class GameVersionMgrTests : IDisposable
{
    private const string Md5OfText = "1cb251ec0d568de6a929b520c4aed8d1";

    private readonly TestGame _game = new();
    private readonly GameVersionMgr _versions = new();

    public void Dispose()
    {
        Driver.IS_MINI_PACK = false;
        DLCManager.Release();
        _game.Dispose();
    }

    [Theory]
    [InlineData("f,new,1,1,1", "", true)]
    [InlineData("f,new,1,1,3", "", true)]
    [InlineData("f,new,1,1,2", "", false)]
    [InlineData("f,new,1,1,4", "f,old,1,1", true)]
    [InlineData("f,new,1,1,0", "f,old,1,1", true)]
    [InlineData("f,new,1,1,1", "f,new,1,1", true)]
    [InlineData("disk,new,1,1,1", "disk,new,1,1", false)]
    [InlineData("packaged,new,1,1,1", "packaged,new,1,1", false)]
    [InlineData("luajitdata_x32,new,1,1,1", "", false)]
    [InlineData("f,new,1,1,21", "", false)]
    [InlineData("f,new,1,1,21", "f,old,1,1", true)]
    [InlineData("../../f,new,1,1,1", "../../f,new,1,1", true)]
    public void CollectNeedToUpdateGameReses_SelectsRequiredFiles(string server, string local, bool isNeeded)
    {
        Driver.IS_MINI_PACK = true;
        FileUtils.CreateTxtFile(FileUtils.resRoot + "/disk", "");
        FileUtils.CreateTxtFile(_game.Engine.Folders.Persistent + "/../f", "");
        Load(local, server);
        _versions.CollectNeedToUpdateGameReses(out var files, out var bytes);
        Assert.Equal(isNeeded ? 1 : 0, bytes);
        Assert.Equal(isNeeded, files.Count == 1);
    }

    [Fact]
    public void CollectUpdatePkgs_SelectsPackagesForLocalVersion()
    {
        const string Packages =
            "#version,6,0,0\n#pkg,a/updatePackage_5_0_6.zip,1,2000000000\n#pkg,updatePackage_0_0_6.zip,1,2000000000\n#pkg,updatePackage_4_0_6.zip,1,7";
        Load("#version,5,0,0", Packages);
        _versions.CollectUpdatePkgs(out var packages, out var left, out var total);
        Assert.Equal((2, 4_000_000_000, 4_000_000_000), (packages.Count, left, total));

        _versions.MarkPkgUpdated("updatePackage_0_0_6.zip");
        _versions.CollectUpdatePkgs(out packages, out _, out _);
        Assert.Single(packages);

        _versions.UpdateMajorVersion();
        _versions.CollectUpdatePkgs(out packages, out _, out _);
        Assert.Empty(packages);
    }

    [Theory]
    [InlineData("a")]
    [InlineData("城")]
    public void LocalVersions_AreSavedAfterDelay_AndReadBack(string path)
    {
        Load("", $"{path},abc,12,34,1,2,0");
        _versions.MarkLoadDone();
        _versions.MarkUpdated(path);
        _versions.MarkUpdated("unknown");
        _versions.UpdateResVersByStr("in package,def,1,56\r\n");
        var file = GameVersionMgr.GetLocalVersionFilePath();
        Directory.CreateDirectory(file);
        Wait(30);
        Assert.False(File.Exists(file));

        // A failed save is retried.
        Directory.Delete(file);
        Wait(29);
        Assert.False(File.Exists(file));
        Wait(1);

        var next = new GameVersionMgr();
        Assert.True(next.InitLocalVersionBin(file));
        Assert.True(next.GetLocalResVV(path, out var version, out var revision));
        Assert.Equal(("abc", 34, 2), (version, revision, next.GetLocalResVerEntry(path)!.curlangType));
        Assert.Equal("def", next.GetLocalResVerEntry("in package")!.version);

        File.WriteAllText(file, File.ReadAllText(file)[..^3]);
        Assert.False(next.InitLocalVersionBin(file));
    }

    [Theory]
    [InlineData("text", "f," + Md5OfText + ",4,2", false, Md5OfText)]
    [InlineData("text", "f," + Md5OfText + ",4,1", false, Md5OfText)]
    [InlineData("other", "f," + Md5OfText + ",4,2", true, "")]
    [InlineData(null, "f," + Md5OfText + ",4,2", true, "")]
    [InlineData("text", "", true, null)]
    public void ForcedCheck_MarksDamagedFiles(string? content, string local, bool isDamaged, string? recorded)
    {
        FileUtils.CreateTxtFile(FileUtils.resRoot + "/themepark/slg/GameVersion_local.txt", "other,x,1,1");
        if (content != null)
            FileUtils.CreateTxtFile(FileUtils.resRoot + "/f", content);
        Load(local, $"f,{Md5OfText},4,2");

        (bool Changed, long Bytes)? result = null;
        BaseCoroutineHelper.Instance.StartCoroutine(_versions.ForceCheckGameReses((changed, bytes) => result = (changed, bytes), null));
        _game.RunFramesUntil(() => result != null);
        Assert.Equal((isDamaged, isDamaged ? 4 : 0), result);
        var entry = _versions.GetLocalResVerEntry("f");
        Assert.Equal((recorded, recorded == null ? null : 2), (entry?.version, entry?.svnVersion));
        Assert.Equal(recorded == null || isDamaged, _versions.IsNeedToUpdate("f"));
    }

    [Fact]
    public void ForcedCheck_KeepsFilesUpdatedMeanwhile()
    {
        Load("f,old,1,1", "f,new,1,1\npackaged,new,1,1");
        bool? result = null;
        BaseCoroutineHelper.Instance.StartCoroutine(_versions.ForceCheckGameReses((changed, _) => result = changed, null));
        _versions.MarkUpdated("f");
        _versions.MarkUpdated("packaged");

        // The package's list is being read again, as if a second check had started meanwhile.
        Assert.False(_versions.CheckResourceError("packaged", (GameResVerEntry)_versions.GetLoadVersionEntry("packaged")!, out _));
        _game.RunFramesUntil(() => result != null);
        Assert.Equal((false, "new"), (result, _versions.GetLocalResVerEntry("f")!.version));
    }

    private void Load(string local, string server)
    {
        FileUtils.CreateTxtFile(FileUtils.resRoot + "/themepark/slg/GameVersion_local.txt", "packaged,new,1,1\nother,x,1,1");
        var reading = BaseCoroutineHelper.Instance.StartCoroutine(_versions.LoadBaseGameVersion());
        _game.RunFramesUntil(() => reading.IsDone);
        _versions.InitLocalVersion(local);
        _versions.InitLoadVersion(server);
    }

    private void Wait(int longFrames)
    {
        for (var i = 0; i < longFrames; i++)
            _versions.Update(10);
    }
}
