using System.Text.Json;

namespace Platform;

/// <summary>A decoded file that still needs the main thread, and maybe other assets, to become one itself.</summary>
/// <param name="References">JSON whose texts may name other assets.</param>
internal sealed record AssetDraft(Func<IAssetFinder, EngineObject> Build, JsonElement References = default);
