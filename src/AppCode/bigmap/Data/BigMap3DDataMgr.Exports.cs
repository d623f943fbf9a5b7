using GameEngine.SceneNS;
using Plugins.Utils;

namespace GameEngine.GameData;

// Exports for the game server.
public sealed partial class BigMap3DDataMgr
{
    private const string Heading = "%%Auto Create , Don't Edit%%";

    /// <summary>Writes the key points and the paths between them as a module in Erlang, the server's language.</summary>
    public void SaveServerFile(string folder, int scene_type)
    {
        var points = KeyPointsOf(scene_type);
        var lines = new List<string> { Heading, $"-module(bigmap_path_{scene_type}).", "-export([point/1, path/2, point_list/0, path_list/0])." };
        for (var i = 0; i < points.Length; i++)
        {
            var point = points[i];
            var links = string.Join(", ", NextOf(point).Select(static link => $"{{{link.Id}, {link.Time}}}"));
            var cell = point.row * 100 + point.col;
            var end = i == points.Length - 1 ? '.' : ';';
            lines.Add(links == "" ? $"point({point.id}) -> {{{cell}}}{end}" : $"point({point.id}) -> {{{cell},{links}}}{end}");
        }

        lines.Add($"point_list() -> [{string.Join(',', points.Select(static point => point.id))}].");
        lines.Add("");
        BigMap3DPathFinder.GetCurrentInstance().ExportServerText(lines);
        Save($"{folder}/erl/bigmap_path_{scene_type}.erl", lines);
    }

    /// <summary>
    /// Writes all pairs of neighboring key points, between which armies can meet, each with a 1 if one of the points has the battle flag.
    /// </summary>
    public void SaveBattleFile(string folder, int scene_type)
    {
        var pairs = KeyPointsOf(scene_type)
            .SelectMany(point => NextOf(point).Select(link => (First: Math.Min(point.id, link.Id), Second: Math.Max(point.id, link.Id))))
            .Distinct();
        var lines = pairs.Select(pair => $"{pair.First}, {pair.Second}, {(IsForBattle(pair.First) || IsForBattle(pair.Second) ? 1 : 0)}");
        Save($"{folder}/battle_{scene_type}.txt", [Heading, .. lines]);
    }

    private static void Save(string path, List<string> lines)
    {
        if (FileUtils.CreateTxtFile(path, string.Join('\n', lines) + "\n"))
            GameConsole.Log("生成" + path);
    }

    private BigMap3DBasePoint[] KeyPointsOf(int scene_type) =>
        [.. _scenesByType.GetValueOrDefault(scene_type)?._pointDic.Values.Where(static point => point.IsKeyPoint()) ?? []];

    private bool IsForBattle(int id) => GetPoint(id)?.pos.W > 0;

    private IEnumerable<(int Id, int Time)> NextOf(BigMap3DBasePoint point)
    {
        foreach (var (linked, linkTime) in point.linked_points)
        {
            var (id, time) = (linked, linkTime);
            if (GetNextKeyPoint(point.id, ref id, ref time))
                yield return (id, time);
        }
    }
}
