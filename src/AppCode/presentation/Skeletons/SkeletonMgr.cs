/// <summary>Creates 2D skeleton animations for the UI.</summary>
[LuaVisible]
public sealed class SkeletonMgr
{
    private static readonly SkeletonMgr s_instance = new();

    public static SkeletonMgr instance => s_instance;

    /// <param name="source">Path prefix that the skeleton's files have in common.</param>
    /// <param name="callback">Called once, when the skeleton has been loaded.</param>
    public SkeletonObj CreateUISkeleton(string source, Transform parent, SkeletonObj.LoadSkeletonCall? callback) =>
        new(source, parent, callback);
}
