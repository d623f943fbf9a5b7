// Makes what a game server begins with on the game's map: where new players start, resources, and the server's own files.
const int Map = 0;
const int Version = 1;      // also the seed: the same version gives the same places

using var editor = new MapEditor(Map, Version);
var generator = GridServerDataHelper.instance;
generator.GenerateData(Map, Version, overwrite_flag: true);
generator.SaveServerData(Map, Version);

generator.CalcStateBornCnt(Map, Version);
foreach (var (state, players) in generator.stateborn_dic)
    Console.WriteLine($"State {state}: room for {players.total_cnt} players");
generator.CalcStateResCnt(Map, Version);
foreach (var (state, resources) in generator.stateres_dic)
    Console.WriteLine($"State {state}: {resources.total_cnt} resource points");

// A picture of the states with all places: BuildConfig/save_file_1.png.
var minimap = GridMinimapHelper.instance;
minimap.data_show_type = 1;
minimap.RefrashTexture();
minimap.SaveTextureFile(Map);
