namespace GameEngine.SceneNS;

/// <summary>A building that a designer placed on a cell. The file contains the properties in this order.</summary>
/// <param name="owner_manor">The manor that the building belongs to.</param>
public record struct CustomBuildInfo(
    int rc_index, byte main_type, byte sub_type, byte level, string custom_name, int owner_manor, bool show_ui, int template_id);
