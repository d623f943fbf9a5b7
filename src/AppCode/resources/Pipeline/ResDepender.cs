using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>Stores the dependencies between bundles.</summary>
public sealed class ResDepender
{
    private Dictionary<string, List<string>>? _resDepInfo;
    private HashSet<string>? _resDependSet;

    public void SetDependInfo(Dictionary<string, List<string>> info)
    {
        RemoveCycles(info);
        _resDepInfo = info;
        _resDependSet = [.. info.Values.SelectMany(static paths => paths)];
    }

    /// <summary>The direct dependencies. Null if the bundle has no entry.</summary>
    public List<string>? GetResDepList(string resPath) => _resDepInfo?.GetValueOrDefault(resPath);

    /// <summary>Whether other bundles depend on this one.</summary>
    public bool IsDependedRes(string resPath) => _resDependSet?.Contains(resPath) == true;

    /// <summary>Removes circular dependencies, since the bundles would wait for each other forever.</summary>
    private static void RemoveCycles(Dictionary<string, List<string>> dependenciesByPath)
    {
        var isDone = new Dictionary<string, bool>();
        foreach (var path in dependenciesByPath.Keys)
            Visit(path);

        void Visit(string path)
        {
            if (dependenciesByPath.TryGetValue(path, out var dependencies) && isDone.TryAdd(path, false))
            {
                dependencies.RemoveAll(dependency => ClosesCycle(path, dependency));
                isDone[path] = true;
            }
        }

        bool ClosesCycle(string path, string dependency)
        {
            if (!isDone.TryGetValue(dependency, out var done))
                Visit(dependency);
            else if (!done)
                GameLogger.Error("{0} and {1} depend on each other", dependency, path);
            return isDone.TryGetValue(dependency, out done) && !done;
        }
    }
}
