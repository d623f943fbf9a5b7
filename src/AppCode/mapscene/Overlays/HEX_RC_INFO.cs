namespace GameEngine.SceneNS;

/// <summary>What the scripts told of a cell; all zeros for nothing.</summary>
/// <param name="grid_type">One of <see cref="TerritoryOverlay"/>'s kinds.</param>
/// <param name="main_color_type">The owner's colour.</param>
/// <param name="sub_color_type">The colour that lies over it.</param>
public readonly record struct HEX_RC_INFO(byte grid_type, byte main_color_type, byte sub_color_type);
