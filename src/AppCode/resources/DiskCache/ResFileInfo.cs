using System.Text;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.ResNS;

/// <summary>
/// Lists the files of a cache folder in the order of their use, and deletes the longest unused ones when there are too many.
/// </summary>
public sealed partial class ResFileInfo
{
    private readonly string _resFileDir;
    private readonly string _resFileInfoPath;
    private readonly int _maxFiles;

    /// <summary>The file used last stands last.</summary>
    private readonly List<string> _files = [];

    public ResFileInfo(string resFileDir, string resFileInfoDirName, string resFileInfoName, int maxFileNum = 16)
    {
        _resFileDir = resFileDir;
        _resFileInfoPath = Path.Combine(resFileDir, resFileInfoDirName, resFileInfoName);
        _maxFiles = maxFileNum;
        if (File.Exists(_resFileInfoPath))
            Read();
    }

    /// <summary>
    /// Saves the order for the next run. Little-endian: the number of names, then the names with their lengths in front.
    /// </summary>
    public void Save()
    {
        using var content = new MemoryStream();
        using var writer = new BinaryWriter(content, Encoding.UTF8);
        writer.Write(_files.Count);
        foreach (var name in _files)
            writer.Write(name);

        if (!FileUtils.CreateBinFile(_resFileInfoPath, content.ToArray()))
            GameLogger.Error("Save {0} ResFileInfo failed ({1})", _resFileInfoPath, "the file can't be written");
    }

    /// <summary>None, with an error line, for a name that is no file's.</summary>
    public string? GetCombineFilePath(string resFileName)
    {
        // Names come from addresses.
        if (resFileName.Length > 0 && Path.GetFileName(resFileName) == resFileName && resFileName is not ("." or ".."))
            return Path.Combine(_resFileDir, resFileName);

        GameLogger.Error("{0} Path Combile error ({1})", resFileName, "it names no file of the folder");
        return null;
    }

    /// <summary>The path of a file that exists; this counts as a use.</summary>
    public string? GetExistFilePath(string resFileName)
    {
        if (GetCombineFilePath(resFileName) is not { } path)
            return null;

        _files.Remove(resFileName);
        if (!File.Exists(path))
            return null;

        _files.Add(resFileName);
        return path;
    }

    /// <summary>Whether the file exists; this counts as a use.</summary>
    public bool CheckFileState(string resFileName) => GetExistFilePath(resFileName) != null;

    /// <summary>The path of a file that is to be written, and listed already.</summary>
    public string? GetAddFilePath(string resFileName)
    {
        if (GetCombineFilePath(resFileName) is not { } path)
            return null;

        _files.Remove(resFileName);
        _files.Add(resFileName);
        return path;
    }

    public void AddFileInfo(string resFileName)
    {
        GameLogger.Assert(!_files.Contains(resFileName));
        _files.Add(resFileName);
    }

    public void DelFileInfo(string resFileName)
    {
        var isListed = _files.Remove(resFileName);
        GameLogger.Assert(isListed);
    }

    public void DelFileAndInfo(string resFileName)
    {
        if (GetCombineFilePath(resFileName) is { } path)
            FileUtils.DeleteFile(path);
        _files.Remove(resFileName);
    }

    /// <summary>Counts as a use.</summary>
    public void UpdateFileInfo(string resFileName)
    {
        if (_files.Remove(resFileName))
            _files.Add(resFileName);
        else
            GameLogger.Warning("UpdateFileInfo {0} not exist in list", resFileName);
    }

    private void Read()
    {
        try
        {
            using var reader = new BinaryReader(File.OpenRead(_resFileInfoPath), Encoding.UTF8);
            var count = reader.ReadInt32();
            for (var i = 0; i < count; i++)
                _files.Add(reader.ReadString());
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or FormatException)
        {
            GameLogger.Error("Op {0} ResFileInfo failed ({1})", _resFileInfoPath, exception.Message);
        }
    }
}
