namespace Artwork.Sounds;

internal enum Instrument
{
    Zither,
    Flute,
    Choir,
}
