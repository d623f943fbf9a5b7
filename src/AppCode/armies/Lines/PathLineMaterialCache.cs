using System.Collections;
using GameEngine.ResNS;

/// <summary>The materials that all lines on the map share. They stay loaded until the game exits or restarts.</summary>
public static class PathLineMaterialCache
{
    private const string LinepointPath = "UI/Mat/linepoint.assetbundle";
    private const string Linepoint2Path = "UI/Mat/linepoint2.assetbundle";
    private const string Linepoint3Path = "UI/Mat/linepoint3.assetbundle";

    private static bool s_areMaterialsLoaded;

    /// <summary>For dotted march lines.</summary>
    public static Material? Linepoint { get; private set; }

    /// <summary>For solid march lines, boxes and the paths of characters.</summary>
    public static Material? Linepoint2 { get; private set; }

    /// <summary>For circles and lines along given points.</summary>
    public static Material? Linepoint3 { get; private set; }

    /// <summary>Loads the materials one after another, unless they are loaded already.</summary>
    public static IEnumerator Load()
    {
        if (s_areMaterialsLoaded)
            yield break;

        yield return ResManager.Instance.SimLoadRes(LinepointPath, static asset => Linepoint = asset as Material);
        yield return ResManager.Instance.SimLoadRes(Linepoint2Path, static asset => Linepoint2 = asset as Material);
        yield return ResManager.Instance.SimLoadRes(Linepoint3Path, static asset => Linepoint3 = asset as Material);
        RefreshLoadedStatus();
    }

    public static void RefreshLoadedStatus() => s_areMaterialsLoaded = Linepoint != null && Linepoint2 != null && Linepoint3 != null;

    public static void Dispose()
    {
        foreach (var material in new[] { Linepoint, Linepoint2, Linepoint3 })
        {
            if (material != null)
                material.DestroyNow();
        }

        Linepoint = Linepoint2 = Linepoint3 = null;
        s_areMaterialsLoaded = false;
    }
}
