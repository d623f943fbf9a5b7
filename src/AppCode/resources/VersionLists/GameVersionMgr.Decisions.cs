using GameEngine.Utils;
using Plugins.Common;

namespace GameEngine.UpdateSys;

// Decides which files have to be downloaded.
public sealed partial class GameVersionMgr
{
    /// <summary>Whether the server's version of a file differs from the local one.</summary>
    public bool IsNeedToUpdate(string filePath) =>
        GetLoadVersionEntry(filePath) is { } wanted && !wanted.IsTheSameVersionWith(GetLocalVersionEntry(filePath));

    /// <summary>Collects the files that must be downloaded at the start.</summary>
    public void CollectNeedToUpdateGameReses(out List<GameResVerEntry> list, out long byteSizeTotal) =>
        Collect(IsNeededAtStart, out list, out byteSizeTotal);

    /// <summary>Collects the missing and outdated files of a content pack.</summary>
    public void CollectNeedToUpdateGameReses(out List<GameResVerEntry> list, out long byteSizeTotal, int dlcId) =>
        Collect(
            wanted => wanted.PackId == dlcId && dlcId > 0 && !wanted.IsTheSameVersionWith(GetLocalResVerEntry(wanted.filePath)),
            out list, out byteSizeTotal);

    /// <summary>Collects the update packages for the local major version.</summary>
    /// <param name="pkgListSize">Size in bytes, the same as <paramref name="totalSize"/>.</param>
    public void CollectUpdatePkgs(out List<GameUpdatePkgVerEntry> pkgList, out long pkgListSize, out long totalSize)
    {
        pkgList = [];
        pkgListSize = totalSize = 0;
        if (_localData.majorVer is not { } from || _loadData.majorVer == null)
            return;

        foreach (var package in _loadData.pkgVerDict.Values)
        {
            var path = package.filePath;
            if (_localData.pkgVerDict.ContainsKey(path)
                || !(path.Contains($"updatePackage_{from.version}_0_") || path.Contains("updatePackage_0_0_")))
            {
                continue;
            }

            pkgList.Add(package);
            pkgListSize = totalSize += package.byteSize;
            GameConsole.Log("[UpdatePkg] " + path);
        }
    }

    private static bool IsForOtherProcessor(string filePath) =>
        filePath.Contains("luajitdata", StringComparison.Ordinal)
        && filePath.Contains(GameDefine.X64MODE ? "_x32" : "_x64", StringComparison.Ordinal);

    /// <summary>Whether a file belongs to a content pack that a small package hasn't downloaded yet.</summary>
    private static bool IsInMissingPack(GameResVerEntry entry)
    {
        var isMissing = false;
        if (DriverConfig.isMiniPack && entry.PackId > 0)
            AskMissingPack(entry.PackId, ref isMissing);
        return isMissing;
    }

    private void Collect(Func<GameResVerEntry, bool> isNeeded, out List<GameResVerEntry> list, out long byteSizeTotal)
    {
        list = [.. _loadData.resVerDict.Values.Where(isNeeded)];
        byteSizeTotal = list.Sum(static entry => (long)entry.byteSize);
    }

    private bool IsNeededAtStart(GameResVerEntry wanted)
    {
        if (IsForOtherProcessor(wanted.filePath))
            return false;

        var local = GetLocalResVerEntry(wanted.filePath);
        if (wanted.IsTheSameVersionWith(local))
            return !IsInPackage(wanted) && !_filesOnDisk.Contains(wanted.filePath) && !ResourceFolder.Has(wanted.filePath);
        if (local != null)
            return true;
        return wanted.Kind is GameResVerEntry.RT_NECESSARY or GameResVerEntry.RT_DOWNLOAD_PRELOAD && !IsInMissingPack(wanted);
    }

    private bool IsInPackage(GameResVerEntry wanted) => wanted.IsTheSameVersionWith(GetBaseEntry(wanted.filePath));

    private GameResVerEntry? GetBaseEntry(string filePath) => _baseData?.resVerDict.GetValueOrDefault(filePath);
}
