namespace Platform;

/// <summary>The asset formats by file extension.</summary>
internal static class AssetFormats
{
    /// <summary>Scenes aren't kept as assets: the world builds them from the file whenever they are loaded.</summary>
    public static readonly AssetFormat Scene = new(typeof(SceneObject), TemplateFormat.Decode);

    private static readonly AssetFormat s_textFormat = new(typeof(TextAsset), TextFormat.Decode);
    private static readonly AssetFormat s_imageFormat = new(typeof(Texture2D), ImageFormat.Decode);
    private static readonly AssetFormat s_fontFormat = new(typeof(Font), FontFormat.Decode);

    private static readonly AssetFormat s_videoFormat =
        new(typeof(VideoClip), static source => new DecodedAsset(_ => new VideoClip(source.Bytes)));

    private static readonly Dictionary<string, AssetFormat> s_formatsByExtension = new(StringComparer.OrdinalIgnoreCase)
    {
        [".ttf"] = s_fontFormat,
        [".ttc"] = s_fontFormat,
        [".otf"] = s_fontFormat,
        [".png"] = s_imageFormat,
        [".jpg"] = s_imageFormat,
        [".sprite"] = new(typeof(Sprite), SpriteFormat.Decode),
        [".object"] = new(typeof(SceneObject), TemplateFormat.Decode),
        [".scene"] = Scene,
        [".material"] = new(typeof(Material), MaterialFormat.Decode),
        [".shader"] = new(typeof(Shader), ShaderFormat.Decode),
        [".variants"] = new(typeof(ShaderVariants), ShaderFormat.DecodeVariants),
        [".obj"] = new(typeof(Mesh), MeshFormat.Decode),
        [".frames"] = new(typeof(SpriteAnimations), FramesFormat.Decode),
        [".glb"] = new(typeof(Model), ModelFormat.Decode),
        [".clip"] = new(typeof(AnimationClip), ClipFormat.Decode),
        [".controller"] = new(typeof(AnimatorController), ControllerFormat.Decode),
        [".navmesh"] = new(typeof(NavMesh), NavMeshFormat.Decode),
        [".timeline"] = new(typeof(Timeline), TimelineFormat.Decode),
        [".wav"] = new(typeof(AudioClip), SoundFormat.DecodeUncompressed),
        [".ogg"] = new(typeof(AudioClip), SoundFormat.Decode),
        [".mp4"] = s_videoFormat,
        [".webm"] = s_videoFormat,
    };

    /// <summary>Returns the format for a file extension. Files with an unknown extension become a <see cref="TextAsset"/>.</summary>
    public static AssetFormat FromExtension(string extension) => s_formatsByExtension.GetValueOrDefault(extension, s_textFormat);
}

/// <summary>A file format for assets.</summary>
internal sealed class AssetFormat(Type assetType, Func<AssetSource, DecodedAsset> decode)
{
    public Type Type { get; } = assetType;

    /// <summary>Decodes a file. Runs on any thread and without access to other assets.</summary>
    public Func<AssetSource, DecodedAsset> Decode { get; } = decode;
}
