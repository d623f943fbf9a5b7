namespace GameEngine.GameData;

/// <summary>The data whose records a schema describes.</summary>
public enum ConfigType
{
    Guide = 0,
    Story = 1,

    /// <summary>How many there are.</summary>
    MAX_CONFIG_TYPE = 2,
}
