using AppCode.Tests.resources;
using GameEngine.Utils;
using GameEngine.Video;

namespace AppCode.Tests.presentation;

public sealed class SkeletonAndVideoTests : ResTest
{
    private const string VideoPath = "Video/march.assetbundle";

    [Fact]
    public void Skeleton_AppearsWhenBothFilesAreLoaded_AndReleasesThem()
    {
        Pack("UI/crow_SkeletonData.assetbundle", ("sheet.png", new Texture2D(4, 4).EncodePng()), ("crow_SkeletonData.frames", """
            { "texture": "sheet.png", "frameRate": 8, "pivot": [0, 0], "animations": [{ "name": "fly", "frames": [[0, 0, 4, 4]] }] }
            """));
        Pack("UI/crow_Material.assetbundle", ("crow_Material.material", """{ "shader": "UI/Default" }"""));
        var calls = 0;
        var parent = new SceneObject("Sky").Transform;
        var skeleton = SkeletonMgr.instance.CreateUISkeleton("UI/crow", parent, (_, isLoaded) => calls += isLoaded ? 1 : 100);
        Until(() => calls > 0);
        Assert.Equal((1, 1), (calls, parent.ChildCount));
        skeleton.PlayAni("fly", true);
        skeleton.SetScale(2);
        skeleton.SetPosition(3, 4);
        var (graphic, transform) = (skeleton.skeletonGraphic!, skeleton.skeletonGraphic!.Transform);
        Assert.Equal(("fly", true), (graphic.StartAnimation, graphic.StartLoops));
        Assert.Equal((new Vector3(2), new Vector3(3, 4, 0)), (transform.LocalScale, transform.LocalPosition));
        skeleton.Dispose();
        skeleton.Dispose();
        _game.RunFrames();
        Assert.Equal(0, parent.ChildCount);
        Assert.False(HasLogged("资源引用计数"));
        Manager.Clearup();
        Assert.DoesNotContain("crow", Manager.LogPoolState());
    }

    [Fact]
    public void DisposedSkeleton_DoesNotReappear_AfterLanguageChange()
    {
        Pack("UI/crow_SkeletonData.assetbundle", ("sheet.png", new Texture2D(4, 4).EncodePng()), ("crow_SkeletonData.frames", """
            { "texture": "sheet.png", "frameRate": 8, "pivot": [0, 0], "animations": [{ "name": "fly", "frames": [[0, 0, 4, 4]] }] }
            """));
        Pack("UI/crow_Material.assetbundle", ("crow_Material.material", """{ "shader": "UI/Default" }"""));
        var parent = new SceneObject("Sky").Transform;
        var skeleton = SkeletonMgr.instance.CreateUISkeleton("UI/crow", parent, null);
        LanguageDefine.instance.SetLanguageFunc(static _ => true);
        skeleton.Dispose();
        LanguageDefine.instance.SetLanguageFunc(null);
        var next = SkeletonMgr.instance.CreateUISkeleton("UI/crow", parent, null);
        Until(() => next.skeletonGraphic != null);
        Assert.Equal(1, parent.ChildCount);
    }

    [Fact]
    public void VideoClip_IsLoadedOnce_ForAllCallers()
    {
        Pack(VideoPath, ("march.mp4", "film"));
        var clips = new List<VideoClip>();
        VideoItemUtils.LoadVideoClip(VideoPath, clips.Add);
        VideoItemUtils.LoadVideoClip(VideoPath, clips.Add);
        VideoItemUtils.LoadVideoClip("", clips.Add);
        Until(() => clips.Count == 2);
        VideoItemUtils.LoadVideoClip(VideoPath, clips.Add);
        Assert.Equal((3, 1), (clips.Count, clips.Distinct().Count()));

        VideoItemUtils.DisposeVideoClip(VideoPath);
        VideoItemUtils.DisposeVideoClip(VideoPath);
        Assert.True(HasLogged("释放成功") && HasLogged("释放失败"));
        Assert.True(clips[0] == null);
    }

    [Fact]
    public void VideoClip_IsReloaded_AfterRestart()
    {
        Pack(VideoPath, ("march.mp4", "film"));
        var clips = new List<VideoClip>();
        VideoItemUtils.LoadVideoClip(VideoPath, clips.Add);
        Until(() => clips.Count == 1);
        CoroutineMgr.instance.StartCorountine(Manager.RealClearAll());
        Until(() => clips[0] == null);

        VideoItemUtils.LoadVideoClip(VideoPath, clips.Add);
        Until(() => clips.Count == 2);
        Assert.True(clips[1] != null);
        VideoItemUtils.DisposeVideoClip(VideoPath);
    }

    [Theory]
    [InlineData(true, "file://")]
    [InlineData(false, "")]
    public void GetVideoClipUrl_PrefersDownloadedFile(bool checksDownloads, string prefix)
    {
        var folder = Path.Combine(_game.Engine.Folders.Persistent, "res");
        Directory.CreateDirectory(folder);
        File.WriteAllText(Path.Combine(folder, "a.mp4"), "");
        var expected = checksDownloads ? folder : Package;
        Assert.Equal($"{prefix}{expected}/a.mp4", VideoItemUtils.GetVideoClipUrl("a.mp4", checksDownloads));
        Assert.Null(VideoItemUtils.GetVideoClipUrl("", checksDownloads));
    }
}
