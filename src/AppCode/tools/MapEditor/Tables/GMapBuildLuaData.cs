namespace GameEngine.SceneNS;

/// <summary>How many rings of cells an object of a kind claims round its own.</summary>
public sealed record GMapBuildLuaData(int main_type, int sub_type, int own_range);
