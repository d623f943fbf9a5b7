public sealed partial class TextPlus
{
    private static readonly ObjectPool<RootMark> s_rootMarkPool = new(20);
    private static readonly ObjectPool<TextMark> s_textMarkPool = new(50);
    private static readonly ObjectPool<SpriteMark> s_spriteMarkPool = new(20);
    private static readonly ObjectPool<TextureMark> s_textureMarkPool = new(20);
    private static readonly ObjectPool<FaceMark> s_faceMarkPool = new(20);
    private static readonly ObjectPool<LinkMark> s_linkMarkPool = new(20);
    private static readonly ObjectPool<UnderlineMark> s_underlineMarkPool = new(20);
    private static readonly ObjectPool<ColorMark> s_colorMarkPool = new(20);
    private static readonly ObjectPool<SizeMark> s_sizeMarkPool = new(20);
    private static readonly ObjectPool<ItalicMark> s_italicMarkPool = new(20);
    private static readonly ObjectPool<BoldMark> s_boldMarkPool = new(20);
    private static readonly ObjectPool<TraverseData> s_traverseDataPool = new(20);
    private static readonly ObjectPool<VertexData> s_vertexDataPool = new(20);

    public static void ClearPool()
    {
        s_rootMarkPool.ClearPool();
        s_textMarkPool.ClearPool();
        s_spriteMarkPool.ClearPool();
        s_textureMarkPool.ClearPool();
        s_faceMarkPool.ClearPool();
        s_linkMarkPool.ClearPool();
        s_underlineMarkPool.ClearPool();
        s_colorMarkPool.ClearPool();
        s_sizeMarkPool.ClearPool();
        s_italicMarkPool.ClearPool();
        s_boldMarkPool.ClearPool();
        s_traverseDataPool.ClearPool();
        s_vertexDataPool.ClearPool();
        ListPool<BaseMark>.ClearPool();
        ListPool<string>.ClearPool();
    }
}
