namespace GameEngine.SoundNS;

/// <summary>A knob that events go through.</summary>
internal sealed class SoundBus(SoundNode node)
{
    private readonly List<SoundVca> _vcas = [];

    public SoundNode Node => node;

    public float Volume
    {
        get;
        set
        {
            field = value;
            Update();
        }
    }
        = 1;

    public void Join(SoundVca vca)
    {
        if (!_vcas.Contains(vca))
            _vcas.Add(vca);
        Update();
    }

    /// <summary>Sets the node to the bus's own volume and that of its VCAs.</summary>
    public void Update()
    {
        var volume = Volume;
        foreach (var vca in _vcas)
            volume *= vca.Volume;
        node.Volume = volume;
    }
}
