namespace GameEngine.UpdateSys;

public static partial class GameUpdater
{
    private const int AllCaching = 0;
    private const int CacheFolder = 1;
    private const int OldVersions = 2;

    /// <summary>Clears the cache of downloaded bundles.</summary>
    /// <param name="type">0 clears the cache, 1 deletes its folder, 2 keeps only the newest version of each bundle.</param>
    public static void ClearCaching(int type)
    {
        if (type == AllCaching)
        {
            BundleCache.Clear();
            GameConsole.Log("All caching cleared");
        }
        else if (type is CacheFolder or OldVersions && !Directory.Exists(BundleCache.Folder))
        {
            GameConsole.Log($"{BundleCache.Folder} not existed.");
        }
        else if (type == CacheFolder)
        {
            Delete(BundleCache.Folder);
        }
        else if (type == OldVersions)
        {
            foreach (var bundle in Directory.GetDirectories(BundleCache.Folder))
            {
                foreach (var old in Directory.GetDirectories(bundle).OrderByDescending(Directory.GetCreationTimeUtc).Skip(1))
                    Delete(old);
            }
        }
    }

    private static void Delete(string folder)
    {
        Directory.Delete(folder, recursive: true);
        GameConsole.Log($"{folder} deleted.");
    }
}
