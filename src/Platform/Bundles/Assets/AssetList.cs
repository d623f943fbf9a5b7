namespace Platform;

/// <summary>Holds on to assets of any kind for those who look them up by name.</summary>
public sealed class AssetList : Component
{
    public EngineObject?[] list = [];
}
