using SkiaSharp;

namespace Artwork;

/// <summary>A painted portrait with head and shoulders in front of a landscape, in the light of a low sun.</summary>
internal sealed class Portrait : Drawing
{
    public Portrait() => Width = Height = 128;

    public bool IsWoman { get; set; }

    /// <summary>From 0 (young) to 1.</summary>
    public float Age { get; set; }

    /// <summary>Less than 1 is slim, more than 1 is stout.</summary>
    public float Breadth { get; set; } = 1;

    /// <summary>From 0 (serious) to 1 (friendly).</summary>
    public float Smile { get; set; } = 0.3f;

    /// <summary>The angle of the face in degrees; positive values turn it to the right.</summary>
    public float Turn { get; set; } = 22;

    public SKColor Skin { get; set; } = new(0xE4, 0xB8, 0x94);

    public SKColor Eyes { get; set; } = new(0x5A, 0x7A, 0x86);

    public HairStyle Hair { get; set; }

    public SKColor HairColor { get; set; } = new(0x5A, 0x3A, 0x24);

    public BeardStyle Beard { get; set; }

    public HeadgearType Headgear { get; set; }

    public SKColor Metal { get; set; } = new(0xC8, 0x9C, 0x50);

    public Clothing Clothes { get; set; }

    public SKColor Cloth { get; set; } = new(0x8C, 0x3A, 0x2C);

    /// <summary>The color of hems, fur or armor plates.</summary>
    public SKColor Trim { get; set; } = new(0xC0, 0x9A, 0x58);

    /// <summary>The part of the person that is visible: 1 shows head and shoulders, 2 everything down to the belt.</summary>
    public float View { get; set; } = 1;

    /// <summary>Each seed gives a different landscape.</summary>
    public uint Seed { get; set; } = 1;

    protected override void Draw(SKCanvas canvas)
    {
        using var bitmap = new PortraitPainter(this).Paint(Width, Height);
        using var image = SKImage.FromBitmap(bitmap);
        canvas.DrawImage(image, SKRect.Create(Width, Height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Nearest));
    }

    public enum HairStyle
    {
        Short,
        Curls,
        Long,
        Parted,
        Plait,
        Bun,
        None,
    }

    public enum BeardStyle
    {
        None,
        Moustache,
        Trimmed,
        Short,
        Long,
    }

    public enum HeadgearType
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

        /// <summary>Armor with an emblem, below a cloak.</summary>
        Harness,
    }
}
