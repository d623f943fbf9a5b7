using Plugins.Utils;

namespace GameEngine.UpdateSys;

public static class GameVersionEntryUtils
{
    /// <summary>The version of a file with these bytes.</summary>
    public static string GenVersion(byte[] content) => MD5Hash.Get(content);
}
