/// <summary>Makes flat animated figures for screens.</summary>
[LuaVisible]
public sealed class SkeletonMgr
{
    private static readonly SkeletonMgr s_instance = new();

    public static SkeletonMgr instance => s_instance;

    /// <param name="source">The path of the figure's files, without their endings.</param>
    /// <param name="callback">Comes once, when the figure is there.</param>
    public SkeletonObj CreateUISkeleton(string source, Transform parent, SkeletonObj.LoadSkeletonCall? callback) =>
        new(source, parent, callback);
}
