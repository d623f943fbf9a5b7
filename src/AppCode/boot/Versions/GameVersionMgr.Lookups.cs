namespace GameEngine.UpdateSys;

public sealed partial class GameVersionMgr
{
    public bool GetServerResVT(string filePath, out string version, out int type)
    {
        var entry = _serverResVerDict.GetValueOrDefault(filePath);
        (version, type) = (entry?.version ?? "", entry?.resType ?? 0);
        return entry != null;
    }

    public bool GetServerResVVT(string filePath, out string version, out int ver, out int type)
    {
        ver = GetServerResVer(filePath);
        return GetServerResVT(filePath, out version, out type);
    }

    public string GetServerResVersion(string filePath) => _serverResVerDict.GetValueOrDefault(filePath)?.version ?? "";

    public int GetServerResVer(string filePath) => _serverResVerDict.GetValueOrDefault(filePath)?.svnVersion ?? -1;

    public int GetServerResType(string filePath) => _serverResVerDict.GetValueOrDefault(filePath)?.resType ?? 0;

    public int GetServerResByte(string filePath) => _serverResVerDict.GetValueOrDefault(filePath)?.byteSize ?? -1;

    public bool GetLocalResV(string filePath, out string version) => GetLocalResVV(filePath, out version, out _);

    public bool GetLocalResVV(string filePath, out string version, out int ver)
    {
        var entry = _localResVerDict.GetValueOrDefault(filePath);
        (version, ver) = (entry?.version ?? "", entry?.svnVersion ?? -1);
        return entry != null;
    }
}
