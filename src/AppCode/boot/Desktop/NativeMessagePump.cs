using Plugins.Utils;

namespace Plugins.Common;

/// <summary>Delivers the native layer's messages to the game, before all other updates of a frame.</summary>
internal sealed class NativeMessagePump : Component, IStep
{
    private DesktopNativeBridge? _bridge;

    public static void StartDelivery(DesktopNativeBridge bridge)
    {
        var carrier = new SceneObject(nameof(NativeMessagePump));
        carrier.KeepAcrossScenes();
        carrier.AddComponent<NativeMessagePump>()._bridge = bridge;
    }

    void IStep.Step(in FrameTime time) => _bridge?.DeliverMessages();
}
