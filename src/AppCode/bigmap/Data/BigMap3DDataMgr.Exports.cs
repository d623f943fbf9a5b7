using GameEngine.SceneNS;
using Plugins.Utils;

namespace GameEngine.GameData;

// What the game server's makers get of a map.
public sealed partial class BigMap3DDataMgr
{
    private const string Heading = "%%Auto Create , Don't Edit%%";

    /// <summary>Writes the key points and the ways between them as a module of the server's language.</summary>
    public void SaveServerFile(string folder, int scene_type)
    {
        var points = KeyPointsOf(scene_type);
        var lines = new List<string> { Heading, $"-module(bigmap_path_{scene_type}).", "-export([point/1, path/2, point_list/0, path_list/0])." };
        for (var i = 0; i < points.Length; i++)
        {
            var point = points[i];
            var ways = string.Join(", ", NextOf(point).Select(static way => $"{{{way.Id}, {way.Time}}}"));
            var cell = point.row * 100 + point.col;
            var end = i == points.Length - 1 ? '.' : ';';
            lines.Add(ways == "" ? $"point({point.id}) -> {{{cell}}}{end}" : $"point({point.id}) -> {{{cell},{ways}}}{end}");
        }

        lines.Add($"point_list() -> [{string.Join(',', points.Select(static point => point.id))}].");
        lines.Add("");
        BigMap3DPathFinder.GetCurrentInstance().ExportServerText(lines);
        Save($"{folder}/erl/bigmap_path_{scene_type}.erl", lines);
    }

    /// <summary>Writes the pairs of key points between which armies can meet, and whether one of them is marked for battles.</summary>
    public void SaveBattleFile(string folder, int scene_type)
    {
        var pairs = KeyPointsOf(scene_type)
            .SelectMany(point => NextOf(point).Select(way => (First: Math.Min(point.id, way.Id), Second: Math.Max(point.id, way.Id))))
            .Distinct();
        Save($"{folder}/battle_{scene_type}.txt",
            [Heading, .. pairs.Select(pair => $"{pair.First}, {pair.Second}, {(IsMarked(pair.First) || IsMarked(pair.Second) ? 1 : 0)}")]);
    }

    private static void Save(string path, List<string> lines)
    {
        if (FileUtils.CreateTxtFile(path, string.Join('\n', lines) + "\n"))
            GameConsole.Log("生成" + path);
    }

    private BigMap3DBasePoint[] KeyPointsOf(int scene_type) =>
        [.. _scenesByType.GetValueOrDefault(scene_type)?._pointDic.Values.Where(static point => point.IsKeyPoint()) ?? []];

    private bool IsMarked(int id) => GetPoint(id)?.pos.W > 0;

    private IEnumerable<(int Id, int Time)> NextOf(BigMap3DBasePoint point)
    {
        foreach (var (linked, way) in point.linked_points)
        {
            var (id, time) = (linked, way);
            if (GetNextKeyPoint(point.id, ref id, ref time))
                yield return (id, time);
        }
    }
}
