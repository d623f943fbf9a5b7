using GameEngine.ResNS;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using TestTools;

namespace Bench;

/// <summary>Small asset bundles for benchmarks that don't need the whole game.</summary>
internal static class SampleContent
{
    /// <param name="path">The bundle's path in the folder, without extension.</param>
    /// <param name="files">Names with strings or bytes.</param>
    public static void Pack(string folder, string path, params (string Name, object Content)[] files)
    {
        var file = Path.Combine(folder, path + ".assetbundle");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, TestBundle.Pack(path, files));
    }

    /// <summary>Sets empty version lists, so the resource manager loads all bundles from the package.</summary>
    public static void SetEmptyVersionLists()
    {
        GameVersionMgr.Instance.InitLoadVersion("");
        GameVersionMgr.Instance.MarkLoadDone();
        GameVersionMgr.Instance.InitLocalVersion("");
    }
}

/// <summary>Updates the resource manager in each frame.</summary>
internal sealed class ResourceUpdater : Component, IStep
{
    void IStep.Step(in FrameTime time)
    {
        TimeHelper.Update();
        ResManager.Instance.Update();
    }
}
