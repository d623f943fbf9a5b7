namespace GameEngine.SceneNS;

/// <summary>A city of the map that no player founded.</summary>
/// <param name="city_type">1 capital, 2 state seat, 3 county town, 4 city, 5 port, 6 pass, 7 ferry.</param>
/// <param name="link_water_area">0 for none.</param>
/// <param name="split_names">For each gate its number, from 1 on, directly followed by its name.</param>
public sealed record GNpcCityLuaData(
    int city_id, string? city_name, int city_type, int city_lv, int state_id, int sub_state, int link_water_area, List<string> split_names)
{
    internal const int Port = 5;

    /// <summary>The name as a script's text.</summary>
    public string quoted_name => LuaInterface.LuaModuleFile.Quote(city_name);

    /// <summary>Whether it is a port, a pass or a ferry.</summary>
    internal bool IsCrossing => city_type is >= Port and <= 7;
}
