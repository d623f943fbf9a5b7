using Plugins.Utils;

namespace Plugins.Common;

/// <summary>Delivers the native layer's messages to the game, before all other updates of a frame.</summary>
internal sealed class NativeMessages : Component, IStep
{
    private DesktopNativeBridge? _native;

    public static void DeliverFrom(DesktopNativeBridge native)
    {
        var carrier = new SceneObject(nameof(NativeMessages));
        carrier.KeepAcrossScenes();
        carrier.AddComponent<NativeMessages>()._native = native;
    }

    void IStep.Step(in FrameTime time) => _native?.DeliverMessages();
}
