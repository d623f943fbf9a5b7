namespace GameEngine.GameData;

/// <summary>The types of data whose records have a schema.</summary>
public enum ConfigType
{
    Guide = 0,
    Story = 1,

    /// <summary>Number of types.</summary>
    MAX_CONFIG_TYPE = 2,
}
