/// <summary>The kind of picture that a window shows.</summary>
public enum ComponentType
{
    RawImage,
    Image,
}
