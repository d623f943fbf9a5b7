using System.Text.Json;

namespace Platform;

/// <summary>A decoded file, from which the main thread builds the asset.</summary>
/// <param name="References">JSON whose strings may be the names of other assets that this one needs.</param>
internal sealed record DecodedAsset(Func<IAssetFinder, EngineObject> Build, JsonElement References = default);
