using Plugins.Base;
using Plugins.Utils;

namespace AppCode.Tests.core.Http;

public sealed class SimpleLoaderTests : WebTest
{
    public override void Dispose()
    {
        BaseLogger.currentLogLevels = 63;
        Global.IsInternalTest = false;
        base.Dispose();
    }

    [Fact]
    public void LoadText_PrefersDownloadedFile()
    {
        File.WriteAllText(Path.Combine(_game.Engine.Folders.Package, "list.txt"), "packaged");
        Run(SimpleLoader.LoadText("list.txt", Succeed, Fail, null, true));

        FileUtils.CreateTxtFile(FileUtils.resRoot + "/list.txt", "downloaded");
        Run(SimpleLoader.LoadText("list.txt", Succeed, Fail, null, true));
        Run(SimpleLoader.LoadText("list.txt", Succeed, Fail, null, false));
        Run(SimpleLoader.LoadText("none.txt", Succeed, Fail, null, false));

        Assert.Equal(["packaged", "downloaded", "packaged", "failed 0"], _calls);
    }

    [Fact]
    public void InternalUrlList_ReplacesPackagedList()
    {
        FileUtils.CreateTxtFile(FileUtils.resRoot + "/in_UrlList_Android.txt", "internal");
        Run(SimpleLoader.Load(
            "UrlList_Android.txt", (content, _) => _calls.Add(SimpleLoader.GetText(content)!), Fail, null, false));

        Assert.Equal(["internal"], _calls);
        Assert.Equal(62, BaseLogger.currentLogLevels);
        Assert.True(Global.IsInternalTest);
    }

    [Fact]
    public void Load_ReturnsLastAssetOfBundle_AndClosesIt()
    {
        WriteBundle("two.assetbundle", "a.txt", "b.txt");
        WriteBundle("empty.assetbundle");
        EngineObject? asset = null;
        Run(SimpleLoader.Load("two.assetbundle", (content, _) => asset = (EngineObject)content, Fail, null, true));
        Run(SimpleLoader.Load("empty.assetbundle", Succeed, Fail, null, true));
        Bundle? bundle = null;
        Run(WWWHelper.Load(PathOf("two.assetbundle"), WWWHelper.ResType.AssetBundle, (content, _) => bundle = (Bundle)content));

        Assert.True(bundle!.IsDestroyed);
        Assert.Equal("b.txt", SimpleLoader.GetText(asset));
        Assert.Equal("b.txt"u8, SimpleLoader.GetBytes(asset)!);
        Assert.Equal(["failed 1"], _calls);
    }

    [Fact]
    public void GetText_LogsError_ForOtherObjects()
    {
        Assert.Null(SimpleLoader.GetText(5));
        Assert.Contains("obj can't get Text (obj(5) type:System.Int32)", _game.Messages.Single().Text);
    }

    [Fact]
    public void TextureLoadMgr_CachesTextures_UntilDisposed()
    {
        WriteBundle("held.assetbundle", "a.txt");
        Load();
        RunUntil(() => _calls.Count == 1);
        Load();
        Assert.Equal(2, _calls.Count);

        TextureLoadMgr.Instance.Dispose("held.assetbundle");
        Load();
        Assert.Equal(2, _calls.Count);
        RunUntil(() => _calls.Count == 3);
        TextureLoadMgr.Instance.Clear();
        Load();
        Assert.Equal(3, _calls.Count);
        RunUntil(() => _calls.Count == 4);
        TextureLoadMgr.Instance.Clear();

        void Load() => TextureLoadMgr.Instance.Load("held.assetbundle", Succeed, Fail, true);
    }

    [Fact]
    public void GetMainAsset_ReturnsNamedAsset_OrLastOne()
    {
        WriteBundle("two.assetbundle", "a.txt", "b.txt");
        var bundle = Bundle.Open(PathOf("two.assetbundle"))!;

        Assert.Equal("a.txt", ((TextAsset)AssetBundleExtend.GetMainAsset(bundle, "a")!).Text);
        Assert.Equal("b.txt", ((TextAsset)AssetBundleExtend.GetMainAsset(bundle, "nobody")!).Text);
        bundle.Close(destroyAssets: true);
    }

    private string PathOf(string name) => Path.Combine(_game.Engine.Folders.Package, name);

    /// <summary>Writes a bundle of text files, each of which contains its own name.</summary>
    private void WriteBundle(string name, params string[] files) =>
        File.WriteAllBytes(PathOf(name), TestBundle.Pack(name, [.. files.Select(static file => (file, file))]));
}
