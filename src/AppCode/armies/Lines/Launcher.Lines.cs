// The lines on the map need their materials before the first of them is drawn.
public sealed partial class Launcher
{
    partial void LoadPathLineMaterials() => StartTask(PathLineMaterialCache.Load());

    partial void ReleasePathLineMaterials() => PathLineMaterialCache.Dispose();
}
