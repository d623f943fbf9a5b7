/// <summary>Creates 2D skeleton animations for the UI.</summary>
[LuaVisible]
public sealed class SkeletonMgr
{
    private static readonly SkeletonMgr s_instance = new();

    public static SkeletonMgr instance => s_instance;

    /// <param name="source">Common beginning of the paths of the skeleton's files.</param>
    /// <param name="callback">Called once, when the skeleton has been loaded.</param>
    public SkeletonObj CreateUISkeleton(string source, Transform parent, SkeletonObj.LoadSkeletonCall? callback) =>
        new(source, parent, callback);
}
