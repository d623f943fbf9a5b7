/// <summary>The type of graphic that a <see cref="UIRawImageRectMask"/> masks.</summary>
public enum ComponentType
{
    RawImage,
    Image,
}
