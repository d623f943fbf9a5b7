public sealed partial class TextPlus
{
    private static readonly ObjectPool<RootMark> s_RootMarkPool = new(20);
    private static readonly ObjectPool<TextMark> s_TextMarkPool = new(50);
    private static readonly ObjectPool<SpriteMark> s_SpriteMarkPool = new(20);
    private static readonly ObjectPool<TextureMark> s_TextureMarkPool = new(20);
    private static readonly ObjectPool<FaceMark> s_FaceMarkPool = new(20);
    private static readonly ObjectPool<LinkMark> s_LinkMarkPool = new(20);
    private static readonly ObjectPool<UnderlineMark> s_UnderlineMarkPool = new(20);
    private static readonly ObjectPool<ColorMark> s_ColorMarkPool = new(20);
    private static readonly ObjectPool<SizeMark> s_SizeMarkPool = new(20);
    private static readonly ObjectPool<ItalicMark> s_ItalicMarkPool = new(20);
    private static readonly ObjectPool<BoldMark> s_BoldMarkPool = new(20);
    private static readonly ObjectPool<TraverseData> s_TraverseDataPool = new(20);
    private static readonly ObjectPool<VertexData> s_VertexDataPool = new(20);

    /// <summary>Lets go of what is kept for the next texts.</summary>
    public static void ClearPool()
    {
        s_RootMarkPool.ClearPool();
        s_TextMarkPool.ClearPool();
        s_SpriteMarkPool.ClearPool();
        s_TextureMarkPool.ClearPool();
        s_FaceMarkPool.ClearPool();
        s_LinkMarkPool.ClearPool();
        s_UnderlineMarkPool.ClearPool();
        s_ColorMarkPool.ClearPool();
        s_SizeMarkPool.ClearPool();
        s_ItalicMarkPool.ClearPool();
        s_BoldMarkPool.ClearPool();
        s_TraverseDataPool.ClearPool();
        s_VertexDataPool.ClearPool();
        ListPool<BaseMark>.ClearPool();
        ListPool<string>.ClearPool();
    }
}
