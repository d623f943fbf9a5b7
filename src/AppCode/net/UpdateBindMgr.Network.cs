/*
 * Runs the socket client's Update as the network step.
 */
using GameEngine.Net;

public sealed partial class UpdateBindMgr
{
    partial void StepNetwork() => SocketClient.Instance.Update();
}
