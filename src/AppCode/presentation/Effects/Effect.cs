namespace GameEngine.EffectNS;

/// <summary>One effect in the scene.</summary>
[LuaVisible]
public sealed class Effect
{
    public SceneObject gameObject = new("effect");

    public void setPos(Vector3 pos) => gameObject.Transform.Position = pos;
}
