namespace GameEngine.SceneNS;

public static partial class GEventTypeHelper
{
    /// <param name="target_type">0 for events on cells, any other number for events in cities.</param>
    public sealed record GEventLuaData(int id, string? show_name, string? show_desc, int target_type);
}
