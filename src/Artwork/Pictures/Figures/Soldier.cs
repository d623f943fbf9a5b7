namespace Artwork;

/// <summary>A foot soldier with helmet, spear and round shield.</summary>
internal sealed partial class Soldier : Human
{
    private const float ShaftBelow = 1.1f;
    private const float ShaftAbove = 1.15f;

    private readonly Bone _spear;

    public Soldier() => _spear = AddBone("spear", Root, new(0.4f, ShaftBelow, 0.1f));

    public override void Build()
    {
        Dress(shirt: Paint.Cloth, skirt: Paint.DarkCloth, hem: Paint.Crest, sleeves: Paint.Cloth, trousers: Paint.DarkCloth, boots: Paint.Boots);
        AddHelmet();
        AddSpear();
        AddShield();
        AddClips();
    }

    private void AddHelmet()
    {
        Body.AddTube(Paint.Steel, 6,
            new Ring(Head, new(0, 1.575f, -0.01f), 0.165f, 0.175f, Shade: 0.85f),
            new Ring(Head, new(0, 1.71f, 0), 0.13f, 0.14f),
            new Ring(Head, new(0, 1.82f, 0), 0, Shade: 1.15f));
        Body.AddTube(Paint.Crest, 4,
            new Ring(Head, new(0, 1.78f, 0), 0.025f),
            new Ring(Head, new(0, 1.92f, -0.03f), 0.05f),
            new Ring(Head, new(0, 1.94f, -0.16f), 0));
    }

    private void AddSpear()
    {
        var (foot, top) = (_spear.Place - new Vector3(0, ShaftBelow, 0), _spear.Place + new Vector3(0, ShaftAbove, 0));
        Body.AddTube(Paint.Wood, 3, new Ring(_spear, foot, 0.026f), new Ring(_spear, top, 0.022f));
        Body.AddTube(Paint.Steel, 4,
            new Ring(_spear, top - new Vector3(0, 0.04f, 0), 0.02f, Shade: 0.8f),
            new Ring(_spear, top + new Vector3(0, 0.09f, 0), 0.06f, 0.025f),
            new Ring(_spear, top + new Vector3(0, 0.33f, 0), 0, Shade: 1.2f));
    }

    /// <summary>The shield is in front of the left hand and rotates with it.</summary>
    private void AddShield()
    {
        var middle = LeftHand.Place + new Vector3(-0.02f, 0.02f, 0.09f);
        var rim = Enumerable.Range(0, 8).Select(i => MathF.SinCos(-MathF.Tau * i / 8))
            .Select(direction => middle + new Vector3(direction.Sin, direction.Cos, 0) * 0.31f).ToArray();
        Body.AddPlate(Paint.Wood, Paint.Wood, LeftHand, middle + new Vector3(0, 0, 0.05f), rim);
        Body.AddTube(Paint.Cloth, 8,
            new Ring(LeftHand, middle + new Vector3(0, 0, 0.01f), 0.27f, Shade: 0.9f),
            new Ring(LeftHand, middle + new Vector3(0, 0, 0.08f), 0, Shade: 1.1f));
        Body.AddTube(Paint.Crest, 6,
            new Ring(LeftHand, middle + new Vector3(0, 0, 0.05f), 0.13f),
            new Ring(LeftHand, middle + new Vector3(0, 0, 0.12f), 0, Shade: 1.1f));
    }
}
