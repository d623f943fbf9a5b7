using GameEngine.Utils;

namespace GameEngine.ResNS;

public sealed partial class ResFileInfo
{
    /// <summary>Deletes the least recently used files above the limit, or all files. Returns the number of deleted files.</summary>
    public int RemoveFiles(bool isAll)
    {
        var removed = 0;
        for (var i = _files.Count - (isAll ? 0 : _maxFiles) - 1; i >= 0; i--)
        {
            var name = _files[i];
            try
            {
                if (GetCombineFilePath(name) is { } path && File.Exists(path))
                    File.Delete(path);
                _files.RemoveAt(i);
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

    /// <summary>Synchronizes the list with the folder and deletes the oldest files above the limit.</summary>
    public void RealFileClean()
    {
        var isChanged = _files.RemoveAll(name => GetCombineFilePath(name) is not { } path || !File.Exists(path)) > 0;
        var files = new DirectoryInfo(_resFileDir).GetFiles();
        var surplus = files.Length - _maxFiles;
        if (surplus > 0)
        {
            Array.Sort(files, static (left, right) => left.LastAccessTimeUtc.CompareTo(right.LastAccessTimeUtc));
            foreach (var file in files.AsSpan(0, surplus))
                isChanged |= Delete(file);
        }

        foreach (var file in files)
        {
            if (!File.Exists(file.FullName) || _files.Contains(file.Name))
                continue;

            _files.Add(file.Name);
            isChanged = true;
        }

        if (isChanged)
            Save();
    }

    private bool Delete(FileInfo file)
    {
        try
        {
            file.Delete();
            return _files.Remove(file.Name);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            GameLogger.Error("Delete {0} error ({1})", file, exception.Message);
            return false;
        }
    }
}
