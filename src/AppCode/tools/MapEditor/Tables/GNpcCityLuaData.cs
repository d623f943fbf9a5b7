namespace GameEngine.SceneNS;

/// <summary>A city that is part of the map, rather than founded by a player.</summary>
/// <param name="city_type">1 capital, 2 state capital, 3 county seat, 4 town, 5 port, 6 mountain pass, 7 ferry.</param>
/// <param name="link_water_area">The body of water that a port is connected to; 0 for all other cities.</param>
/// <param name="split_names">The names of the gates, each prefixed with the gate's number, which starts at 1.</param>
public sealed record GNpcCityLuaData(
    int city_id, string? city_name, int city_type, int city_lv, int state_id, int sub_state, int link_water_area, List<string> split_names)
{
    internal const int Port = 5;

    /// <summary>The name as a Lua string literal.</summary>
    public string quoted_name => LuaInterface.LuaModuleFile.Quote(city_name);

    /// <summary>Whether it is a port, a pass or a ferry.</summary>
    internal bool IsCrossing => city_type is >= Port and <= 7;
}
