namespace GameEngine.SceneNS;

/// <summary>An entry in the list of maps. The file contains the properties in this order.</summary>
public sealed class GridMuitimapData
{
    public int id { get; set; }

    /// <summary>Selects the generator's rules for placing resources.</summary>
    public int season { get; set; }

    /// <summary>The number of states in which new players can start.</summary>
    public int born_state_num { get; set; }

    /// <summary>Width and height in cells.</summary>
    public int size { get; set; }

    public string desc { get; set; } = "";
    public bool is_story_map { get; set; }
    public bool has_post { get; set; }
    public bool has_barn { get; set; }
    public bool has_event { get; set; }
    public bool has_dabadiji { get; set; }
}
