using GameEngine.CharaSLG;

namespace GameEngine.SceneNS;

internal sealed class PreviewFigure(CharaSLGForce force) : IPreviewFigure
{
    public Vector3 Position => force.getPos();

    public void Place(Vector3 position, Vector3 facing) => force.setPos(position, facing);

    public void SetScale(float scale) => force.SetScale(scale);

    public void SetSpeed(float speed) => force.setMoveSpeed(speed);

    public void WalkTo(Vector3 position) => force.goToPosition(position, null, null);

    public void Stop() => force.stopMove();

    public void Play(string animation) => force.playAni(animation, 1, 1);

    public void Remove() => CharaSLGForceMgr.Instance.RemoveForce(force.GetUID());
}
