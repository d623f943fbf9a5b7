using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Statistics of the generated data for each state.
public sealed partial class GridServerDataHelper
{
    private const int LevelCount = 12;
    private const int KindCount = 7;
    private const int StateParts = 16;

    /// <summary>States that no longer have any starting positions keep their last entry.</summary>
    public readonly Dictionary<byte, StateBornInfo> stateborn_dic = [];

    public readonly Dictionary<byte, StateResInfo> stateres_dic = [];

    /// <summary>Counts the players' starting positions in the server's data.</summary>
    public void CalcStateBornCnt(int map_id, int cfg_ver)
    {
        Server.LoadFullData(map_id, cfg_ver, null, true);
        foreach (var (state, data) in Server._data_list)
        {
            var parts = new int[StateParts];
            foreach (var player in data.player_list.Values)
                parts[player.sub_state]++;
            if (parts.Sum() is var total and > 0)
                stateborn_dic[state] = new StateBornInfo(total, parts);
        }
    }

    /// <summary>Counts the open map's resource points in the given version, whose file is always reloaded.</summary>
    /// <param name="map_id">Unused.</param>
    public void CalcStateResCnt(int map_id, int cfg_ver)
    {
        var maps = GridSceneDataMgr.instance;
        if (!maps.HasMap)
            throw new InvalidOperationException("No map is open");

        maps.cfg_version = cfg_ver;
        maps.LoadSubData(GridSceneDataMgr.ResPart, null);
        maps.NeedPart(GridSceneDataMgr.ResPart);    // throws if the file is damaged, so that the old points aren't counted
        stateres_dic.Clear();
        foreach (var (state, points) in maps.GetData()!.grid_res_dic)
        {
            if (state <= LastResState)
                stateres_dic[state] = Count(state, points.Values);
        }
    }

    private static StateResInfo Count(byte state, IEnumerable<GridResInfo> points)
    {
        var (levels, kinds) = (new int[LevelCount], new int[KindCount]);
        foreach (var (kind, level) in points)
        {
            if (level is 0 or > LevelCount || kind >= KindCount)
            {
                GameLogger.Error("err lv {2} state:{0} type:{1}", state, kind, level);
                continue;
            }

            levels[level - 1]++;
            kinds[kind]++;
        }

        return new StateResInfo(levels.Sum(), levels, kinds);
    }
}
