using System.Text;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.ResNS;

/// <summary>The files of a cache folder in order of use. Deletes the least recently used files when there are too many.</summary>
public sealed class ResFileInfo
{
    private readonly string _resFileDir;
    private readonly string _resFileInfoPath;
    private readonly int _maxFileCount;

    /// <summary>The most recently used file is last.</summary>
    private readonly List<string> _fileNames = [];

    public ResFileInfo(string resFileDir, string resFileInfoDirName, string resFileInfoName, int maxFileNum = 16)
    {
        _resFileDir = resFileDir;
        _resFileInfoPath = Path.Combine(resFileDir, resFileInfoDirName, resFileInfoName);
        _maxFileCount = maxFileNum;
        if (File.Exists(_resFileInfoPath))
            ReadFileNames();
    }

    /// <summary>
    /// Saves the list for the next session: the number of names as a little-endian integer, followed by the names with length prefixes.
    /// </summary>
    public void Save()
    {
        using var content = new MemoryStream();
        using var writer = new BinaryWriter(content, Encoding.UTF8);
        writer.Write(_fileNames.Count);
        foreach (var name in _fileNames)
            writer.Write(name);

        if (!FileUtils.CreateBinFile(_resFileInfoPath, content.ToArray()))
            GameLogger.Error("Save {0} ResFileInfo failed ({1})", _resFileInfoPath, "the file can't be written");
    }

    /// <summary>Returns the path of a file. Logs an error and returns null if the name is empty or contains a folder.</summary>
    public string? GetCombineFilePath(string resFileName)
    {
        // Names are derived from URLs, so they can't be trusted.
        if (resFileName.Length > 0 && Path.GetFileName(resFileName) == resFileName && resFileName is not ("." or ".."))
            return Path.Combine(_resFileDir, resFileName);

        GameLogger.Error("{0} Path Combile error ({1})", resFileName, "the name is not a file in the folder");
        return null;
    }

    /// <summary>Marks a file as recently used and returns its path. Returns null if the file doesn't exist.</summary>
    public string? GetExistFilePath(string resFileName)
    {
        if (GetCombineFilePath(resFileName) is not { } path)
            return null;

        _fileNames.Remove(resFileName);
        if (!File.Exists(path))
            return null;

        _fileNames.Add(resFileName);
        return path;
    }

    /// <summary>Marks a file as recently used and returns whether it exists.</summary>
    public bool CheckFileState(string resFileName) => GetExistFilePath(resFileName) != null;

    /// <summary>Adds a file to the list and returns the path to write it to. Returns null if the name is invalid.</summary>
    public string? GetAddFilePath(string resFileName)
    {
        if (GetCombineFilePath(resFileName) is not { } path)
            return null;

        _fileNames.Remove(resFileName);
        _fileNames.Add(resFileName);
        return path;
    }

    public void AddFileInfo(string resFileName)
    {
        GameLogger.Assert(!_fileNames.Contains(resFileName));
        _fileNames.Add(resFileName);
    }

    public void DelFileInfo(string resFileName)
    {
        var isListed = _fileNames.Remove(resFileName);
        GameLogger.Assert(isListed);
    }

    public void DelFileAndInfo(string resFileName)
    {
        if (GetCombineFilePath(resFileName) is { } path)
            FileUtils.DeleteFile(path);
        _fileNames.Remove(resFileName);
    }

    /// <summary>Marks a file as recently used.</summary>
    public void UpdateFileInfo(string resFileName)
    {
        if (_fileNames.Remove(resFileName))
            _fileNames.Add(resFileName);
        else
            GameLogger.Warning("UpdateFileInfo {0} not exist in list", resFileName);
    }

    /// <summary>Deletes the least recently used files above the limit, or all files. Returns the number of deleted files.</summary>
    public int RemoveFiles(bool isAll)
    {
        var removed = 0;
        for (var i = _fileNames.Count - (isAll ? 0 : _maxFileCount) - 1; i >= 0; i--)
        {
            var name = _fileNames[i];
            try
            {
                if (GetCombineFilePath(name) is { } path && File.Exists(path))
                    File.Delete(path);
                _fileNames.RemoveAt(i);
                removed++;
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                GameLogger.Error("RemoveFile error, curidx:{0},curFileName:{1} ({2})", i, name, exception.Message);
            }
        }

        return removed;
    }

    public void Clean(bool isAll)
    {
        if (RemoveFiles(isAll) > 0)
            Save();
    }

    /// <summary>Synchronizes the list with the folder. If there are too many files, deletes the least recently used ones.</summary>
    public void RealFileClean()
    {
        var isChanged = _fileNames.RemoveAll(name => GetCombineFilePath(name) is not { } path || !File.Exists(path)) > 0;
        var files = new DirectoryInfo(_resFileDir).GetFiles();
        var surplus = files.Length - _maxFileCount;
        if (surplus > 0)
        {
            Array.Sort(files, static (left, right) => left.LastAccessTimeUtc.CompareTo(right.LastAccessTimeUtc));
            foreach (var file in files.AsSpan(0, surplus))
                isChanged |= Delete(file);
        }

        foreach (var file in files)
        {
            if (!File.Exists(file.FullName) || _fileNames.Contains(file.Name))
                continue;

            _fileNames.Add(file.Name);
            isChanged = true;
        }

        if (isChanged)
            Save();
    }

    private void ReadFileNames()
    {
        try
        {
            using var reader = new BinaryReader(File.OpenRead(_resFileInfoPath), Encoding.UTF8);
            var count = reader.ReadInt32();
            for (var i = 0; i < count; i++)
                _fileNames.Add(reader.ReadString());
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or FormatException)
        {
            GameLogger.Error("Op {0} ResFileInfo failed ({1})", _resFileInfoPath, exception.Message);
        }
    }

    private bool Delete(FileInfo file)
    {
        try
        {
            file.Delete();
            return _fileNames.Remove(file.Name);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            GameLogger.Error("Delete {0} error ({1})", file, exception.Message);
            return false;
        }
    }
}
