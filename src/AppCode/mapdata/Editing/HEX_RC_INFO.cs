namespace GameEngine.SceneNS;

/// <summary>How the overlay of owners shows a cell; all zeros for nothing.</summary>
/// <param name="grid_type">The kind of cell.</param>
/// <param name="main_color_type">The owner's colour.</param>
/// <param name="sub_color_type">The colour that lies over it.</param>
public readonly record struct HEX_RC_INFO(byte grid_type, byte main_color_type, byte sub_color_type);
