using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.ResNS;

/// <summary>A disk cache for a limited number of downloaded files. Main thread only.</summary>
public sealed class ResFileHelper
{
    /// <summary>Minimum seconds between saves of the list of files.</summary>
    private const float MinSaveInterval = 30;

    private readonly ResFileInfo _resFileInfo;
    private bool _resFileInfoChanged;
    private float _lastSaveTime;

    public ResFileHelper(string resBaseDir, int maxCacheNum, string resFileInfoDirName, string resFileInfoName)
    {
        FileUtils.MakeSureDirExists(resBaseDir);
        _resFileInfo = new ResFileInfo(resBaseDir, resFileInfoDirName, resFileInfoName, maxCacheNum);
        _resFileInfo.RealFileClean();
    }

    /// <summary>Returns null if the file isn't cached.</summary>
    public byte[]? GetFileContent(string resFileName)
    {
        var content = _resFileInfo.GetExistFilePath(resFileName) is { } path ? FileUtils.ReadBinFromFile(path) : null;
        _resFileInfoChanged |= content != null;
        return content;
    }

    public bool AddFileContent(string resFileName, byte[] content)
    {
        if (_resFileInfo.GetAddFilePath(resFileName) is not { } path)
            return false;

        if (!FileUtils.CreateBinFile(path, content))
        {
            _resFileInfo.DelFileInfo(resFileName);
            return false;
        }

        _resFileInfo.RemoveFiles(false);
        _resFileInfoChanged = true;
        return true;
    }

    public void DelFileContent(string resFileName) => _resFileInfo.DelFileAndInfo(resFileName);

    /// <summary>Marks a file as recently used.</summary>
    public void UpdateFileInfo(string resFileName) => _resFileInfo.UpdateFileInfo(resFileName);

    /// <summary>Deletes all files.</summary>
    public void Clean() => _resFileInfo.Clean(true);

    /// <summary>Saves the list of files from time to time. Called every frame.</summary>
    public void Update()
    {
        if (!_resFileInfoChanged || TimeHelper.curRealtime - _lastSaveTime <= MinSaveInterval)
            return;

        _lastSaveTime = TimeHelper.curRealtime;
        _resFileInfo.Save();
        _resFileInfoChanged = false;
    }
}
