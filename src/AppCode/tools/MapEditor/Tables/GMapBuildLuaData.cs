namespace GameEngine.SceneNS;

/// <summary>The area that an object type claims.</summary>
/// <param name="own_range">The number of rings of cells, including the object's own cell.</param>
public sealed record GMapBuildLuaData(int main_type, int sub_type, int own_range);
