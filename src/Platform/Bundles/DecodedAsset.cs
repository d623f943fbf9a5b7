using System.Text.Json;

namespace Platform;

/// <summary>A decoded file, from which the main thread builds the asset.</summary>
/// <param name="JsonWithReferences">JSON whose strings may be the names of other assets that this one needs.</param>
internal sealed record DecodedAsset(Func<IAssetFinder, EngineObject> Build, JsonElement JsonWithReferences = default);
