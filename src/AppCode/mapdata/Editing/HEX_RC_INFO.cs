namespace GameEngine.SceneNS;

/// <summary>The colors of a cell in the ownership overlay; all zeros if it isn't marked.</summary>
/// <param name="grid_type">The type of marking.</param>
/// <param name="main_color_type">The owner's color.</param>
/// <param name="sub_color_type">The color on top of the owner's color.</param>
public readonly record struct HEX_RC_INFO(byte grid_type, byte main_color_type, byte sub_color_type);
