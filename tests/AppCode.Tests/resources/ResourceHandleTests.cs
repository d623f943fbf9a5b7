using GameEngine.ResNS;

namespace AppCode.Tests.resources;

public sealed class ResourceHandleTests : ResTest
{
    private readonly ResourceHandle _handle;
    private int _callCount;
    private Action? _onLoadEnded;

    public ResourceHandleTests()
    {
        Pack("a.assetbundle");
        Pack("b.assetbundle");
        _handle = new ResourceHandle(() =>
        {
            _callCount++;
            _onLoadEnded?.Invoke();
        });
    }

    [Fact]
    public void PreviousResource_IsHeld_UntilNextIsLoaded()
    {
        Load("a.assetbundle");
        Load("lost.assetbundle");
        Assert.True(_handle.HasFailed);
        Assert.Equal(1, CountReferences("a.assetbundle"));
        Load("b.assetbundle");
        Assert.Equal((0, 1), (CountReferences("a.assetbundle"), CountReferences("b.assetbundle")));
        _handle.Release();
        Assert.Equal((0, 3), (CountReferences("b.assetbundle"), _callCount));
    }

    [Fact]
    public void OnlyLatestResource_IsHeld_AfterReleaseDuringLoad()
    {
        _handle.Load("a.assetbundle");
        _handle.Release();

        // The path refers to a different file in another language, so this request can't be canceled.
        _handle.Load("b.assetbundle");
        LanguageDefine.instance.SetLanguageFunc(static _ => true);
        _handle.Release();
        LanguageDefine.instance.SetLanguageFunc(null);
        Load("a.assetbundle");
        Assert.Equal((1, 0, 1), (CountReferences("a.assetbundle"), CountReferences("b.assetbundle"), _callCount));
    }

    [Fact]
    public void NothingIsHeld_AfterReleaseInCallback()
    {
        _onLoadEnded = _handle.Release;
        Load("a.assetbundle");
        _handle.Load("a.assetbundle");      // cached, so the callback runs immediately
        Assert.Equal((0, 2, false), (CountReferences("a.assetbundle"), _callCount, _handle.IsLoading));
    }

    private void Load(string path)
    {
        var count = _callCount;
        _handle.Load(path);
        Until(() => _callCount > count);
    }

    /// <summary>Loading the resource adds a reference, which isn't counted.</summary>
    private int CountReferences(string path)
    {
        ResItem? item = null;
        Manager.LoadRes(path, result => item = result.item);
        Until(() => item != null);
        item!.ReleaseRef();
        return item.refCount;
    }
}
