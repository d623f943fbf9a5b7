using SkiaSharp;

namespace Artwork;

/// <summary>A painted head and shoulders before a far land, lit by the low sun.</summary>
internal sealed class Portrait : Drawing
{
    public enum Hairs
    {
        Short,
        Curls,
        Long,
        Parted,
        Plait,
        Bun,
        None,
    }

    public enum Beards
    {
        None,
        Moustache,
        Trimmed,
        Short,
        Long,
    }

    public enum Gears
    {
        None,
        Pin,
        Circlet,
        Crown,
        Hood,
        Helmet,
    }

    public enum Clothing
    {
        Robe,
        Gown,
        Fur,
        Armour,

        /// <summary>Armour with a badge, under a cloak.</summary>
        Harness,
    }

    public Portrait() => Width = Height = 128;

    public bool Lady { get; set; }

    /// <summary>From 0, young, to 1.</summary>
    public float Age { get; set; }

    /// <summary>Less than 1 is slim, more is stout.</summary>
    public float Breadth { get; set; } = 1;

    /// <summary>From 0, earnest, to 1, kind.</summary>
    public float Smile { get; set; } = 0.3f;

    /// <summary>Degrees that the face looks aside, towards the right when positive.</summary>
    public float Turn { get; set; } = 22;

    public SKColor Skin { get; set; } = new(0xE4, 0xB8, 0x94);

    public SKColor Eyes { get; set; } = new(0x5A, 0x7A, 0x86);

    public Hairs Hair { get; set; }

    public SKColor HairColor { get; set; } = new(0x5A, 0x3A, 0x24);

    public Beards Beard { get; set; }

    public Gears Gear { get; set; }

    public SKColor Metal { get; set; } = new(0xC8, 0x9C, 0x50);

    public Clothing Wears { get; set; }

    public SKColor Cloth { get; set; } = new(0x8C, 0x3A, 0x2C);

    /// <summary>Hems, fur or plates.</summary>
    public SKColor Trim { get; set; } = new(0xC0, 0x9A, 0x58);

    /// <summary>How much of the figure is seen: 1 its head and shoulders, 2 all down to the belt.</summary>
    public float View { get; set; } = 1;

    /// <summary>Another one gives another land behind the figure.</summary>
    public uint Seed { get; set; } = 1;

    protected override void Draw(SKCanvas canvas)
    {
        using var bitmap = new PortraitPainter(this).Paint(Width, Height);
        using var image = SKImage.FromBitmap(bitmap);
        canvas.DrawImage(image, SKRect.Create(Width, Height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Nearest));
    }
}
