// The second example: adds what every map needs besides its terrain, and the initial data for a game server.
const int Map = 7;
const int Version = 1;      // of the resource points, from 1; also the random seed, so the same version gives the same points
const int Players = 12;     // number of players for whom each state needs space, either to start there or to move there later
const int Season = 1;       // the season whose rules determine the number of resource points
const int StartStates = 1;  // new players start in the states from 1 to this one

// Version 0 contains the resource points that you placed. They are kept and copied into every generated version. Map 0 is the exception:
// it has one file for all versions, and its points are generated again.
using var editor = new MapEditor(Map);
var map = editor.Map;
if (Map != 0)
{
    map.custom_grid_res_dic = map.grid_res_dic.ToDictionary(static state => state.Key, static state => new Dictionary<int, GridResInfo>(state.Value));
    map.custom_grid_build_dic = new(map.grid_build_dic);
}

// The list of maps stores the season and the number of starting states. Map 0 keeps its own.
var maps = GridMultimapDataMgr.instance;
if (Map != 0)
{
    var entry = maps.data_dic.GetValueOrDefault(Map) ?? maps.AddNewData(Map, "Map " + Map, map.scene_size, Season, StartStates);
    (entry.size, entry.season, entry.born_state_num) = (map.scene_size, Season, StartStates);
    maps.SaveXMLData();
}

// The cells on which players can start. Here, these are all cells of the states for new players.
var startCells = GridBornDataMgr.instance;
startCells.ClearData();
foreach (var (row, column) in editor.Cells)
{
    if (map.GetFullStateByRC(row, column) / 16 is var state and > 0 && state <= maps.GetMapBornStateNum(Map))
        startCells._data_list.Add(GridSceneDefine.GetDataIDByRC(row, column));
}

startCells.SaveXMLData(Map);

// The table of the map's cities, which the game reads, too. Names and levels are copied from the cities of the game's own map with the same
// ids. Change them here, since each run writes the table again.
var table = "BaseData_GMapNPCCity" + (Map == 0 ? "" : Map);
var rows = map.grid_npccity_dic.Values.OrderBy(city => city.cfg_id).Select(city =>
{
    GridSceneDefine.GetRC(city.rc_index, out var row, out var column);
    map.GetSubStateByRC(row, column, out var state, out var part);
    var known = GNpcCityLuaHelper.GetData(0, city.cfg_id) ?? new(city.cfg_id, "City " + city.cfg_id, 2, 3, state, part, 0, []);
    return $"  [{city.cfg_id}] = {{ city_name = {known.quoted_name}, city_type = {known.city_type}, city_lv = {known.city_lv}, "
        + $"state_id = {state}, sub_state = {part}, link_water_area = {known.link_water_area}, row = {row}, col = {column}, split_name = {{}} }},\n";
});
File.WriteAllText($"Assets/Lua/Config/{table}.lua", $"{table} = {{ Config = {{\n{string.Concat(rows)}}} }}\n");
GNpcCityLuaHelper.Reload(Map);

// The settings of the generator are saved with the server's data.
var server = GridServerDataMgr.instance;
server.LoadFullData(Map, Version, null, loadFromXML: true);
server._gen_config.born_state_player_limit = server._gen_config.res_state_player_limit = Players;
server.SaveXMLData(Map, Version);

// Creates starting positions, resource points and the server's own files.
var generator = GridServerDataHelper.instance;
generator.GenerateData(Map, Version, overwrite_flag: Map == 0);
generator.SaveServerData(Map, Version);

generator.CalcStateBornCnt(Map, Version);
foreach (var (state, players) in generator.stateborn_dic)
    Console.WriteLine($"State {state}: space for {players.total_cnt} players");
generator.CalcStateResCnt(Map, Version);
foreach (var (state, resources) in generator.stateres_dic)
    Console.WriteLine($"State {state}: {resources.total_cnt} resource points");

// An image of the states with the players' positions: BuildConfig/save_file_1.png.
var minimap = GridMinimapHelper.instance;
minimap.data_show_type = 1;
minimap.RefrashTexture();
minimap.SaveTextureFile(Map);
