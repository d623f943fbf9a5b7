using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>Knows which bundles must be open before another one loads.</summary>
public sealed class ResDepender
{
    private Dictionary<string, List<string>>? _resDepInfo;
    private HashSet<string>? _resDependSet;

    public void SetDependInfo(Dictionary<string, List<string>> info)
    {
        CutCircles(info);
        _resDepInfo = info;
        _resDependSet = [.. info.Values.SelectMany(static paths => paths)];
    }

    /// <summary>In the order of loading; none for a bundle without an entry.</summary>
    public List<string>? GetResDepList(string resPath) => _resDepInfo?.GetValueOrDefault(resPath);

    /// <summary>Whether other bundles load from this one.</summary>
    public bool IsDependedRes(string resPath) => _resDependSet?.Contains(resPath) == true;

    /// <summary>Bundles that wait for each other would never load: the last one of a circle doesn't wait for the first.</summary>
    private static void CutCircles(Dictionary<string, List<string>> info)
    {
        var isDone = new Dictionary<string, bool>();
        foreach (var path in info.Keys)
            Visit(path);

        void Visit(string path)
        {
            if (info.TryGetValue(path, out var others) && isDone.TryAdd(path, false))
            {
                others.RemoveAll(other => Closes(path, other));
                isDone[path] = true;
            }
        }

        bool Closes(string path, string other)
        {
            if (!isDone.TryGetValue(other, out var done))
                Visit(other);
            else if (!done)
                GameLogger.Error("{0} and {1} depend on each other", other, path);
            return isDone.TryGetValue(other, out done) && !done;
        }
    }
}
