namespace Platform;

/// <summary>Holds references to assets of any type, for code that looks them up by name.</summary>
public sealed class AssetList : Component
{
    public EngineObject?[] list = [];
}
