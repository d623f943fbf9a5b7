// Loads the materials of lines before any line is drawn.
public sealed partial class Launcher
{
    partial void LoadPathLineMaterials() => StartCoroutine(PathLineMaterialCache.Load());

    partial void ReleasePathLineMaterials() => PathLineMaterialCache.Dispose();
}
