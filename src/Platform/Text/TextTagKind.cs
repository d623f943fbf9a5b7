/*
 * Sorts tags by what they change; Slot reserves room for a picture.
 */
namespace Platform;

internal enum TextTagKind
{
    Bold,
    Italic,
    Size,
    Color,
    Slot,
}
