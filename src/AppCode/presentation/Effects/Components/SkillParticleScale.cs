/// <summary>Scales all particle systems in its object and its descendants.</summary>
public sealed class SkillParticleScale : Component
{
    public float _scaleSize = 1;

    private readonly List<ParticleSystem> _particles = [];

    public void SetScale(float scale)
    {
        if (scale == _scaleSize)
            return;

        _scaleSize = scale;
        ApplyScale();
    }

    protected override void OnCreated()
    {
        SceneObject.GetAllInChildren(_particles);
        if (_scaleSize != 1)
            ApplyScale();
    }

    private void ApplyScale()
    {
        foreach (var particles in _particles)
        {
            if (particles != null)
                particles.Transform.LocalScale = new Vector3(_scaleSize);
        }
    }
}
