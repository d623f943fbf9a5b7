using System.Text;
using GameEngine.ResNS;

// Marks for images in the text.
public sealed partial class TextPlus
{
    /// <summary>An image over the space that the text reserves for it.</summary>
    private abstract class ImageMark(int markType) : BaseMark(markType)
    {
        public int Width;
        public int Height;

        /// <summary>Whether the laid-out text has space for the image.</summary>
        public bool IsVisible;

        /// <summary>Center of the image, in the element's local space.</summary>
        public Vector2 Center;
        public SceneObject? SceneObject;

        /// <summary>Whether the tag has enough attributes to show something.</summary>
        protected abstract bool HasImage { get; }

        private bool TakesSpace => HasImage && Width > 0 && Height > 0;

        public override void Clean()
        {
            base.Clean();
            Width = Height = 0;
            IsVisible = false;
            Center = Vector2.Zero;
            SceneObject = null;
        }

        /// <summary>Shows the image on the given object.</summary>
        public abstract void Show(SceneObject holder, bool isRaycastTarget);

        protected abstract void AddTo(ImageLists images);

        protected void ApplySizeAttribute(string key, string value)
        {
            if (key == "width")
                Width = ParseNumber(value, Width);
            else if (key == "height")
                Height = ParseNumber(value, Height);
        }

        /// <summary>Sets the width that keeps the sprite's aspect ratio.</summary>
        protected void FitWidthTo(Sprite? sprite)
        {
            if (sprite != null)
                Width = (int)(Height * sprite.Rect.width / sprite.Rect.height);
        }

        protected override void WriteStart(StringBuilder output, ImageLists? images)
        {
            IsVisible = false;
            if (!TakesSpace)
                return;

            if (images != null)
                AddTo(images);
            output.Append($"<quad size={Height} height={Height} width={Width}/>");
        }

        protected override void ReadOwnLayout(VertexData vertexData)
        {
            IsVisible = TakesSpace && StartIndex < vertexData.CharacterCount;
            Center = IsVisible ? vertexData.GetCenter(StartIndex) : Vector2.Zero;
        }
    }

    private sealed class SpriteMark() : ImageMark(SpriteMarkType)
    {
        public string? Atlas;
        public string? SpriteName;

        protected override bool HasImage => true;

        public override void Clean()
        {
            base.Clean();
            (Atlas, SpriteName) = (null, null);
        }

        public override void Release() => s_spriteMarkPool.Release(this);

        public override void ApplyAttribute(string key, string value)
        {
            if (key == "atlas")
                Atlas = value;
            else if (key == "name")
                SpriteName = value;
            else
                ApplySizeAttribute(key, value);
        }

        public override void ApplyDefaults(int fontSize)
        {
            Atlas ??= DefaultAtlas;
            if (Height == 0)
                Height = fontSize;
            if (Width == 0)
                FitWidthTo(GetSprite(Atlas, SpriteName));
        }

        public override void Show(SceneObject holder, bool isRaycastTarget)
        {
            var image = UGUITools.AddMissingComponent<Image>(holder);
            image.RaycastTarget = isRaycastTarget;
            image.Sprite = GetSprite(Atlas, SpriteName);

            // An image without a sprite would be a plain square.
            image.Enabled = image.Sprite != null;
        }

        protected override void AddTo(ImageLists images) => images.Sprites!.Add(this);
    }

    private sealed class TextureMark : ImageMark
    {
        public string? TexturePath;

        private readonly ResourceHandle _texture;
        private RawImage? _image;

        public TextureMark()
            : base(TextureMarkType)
        {
            _texture = new ResourceHandle(ShowTexture);
        }

        protected override bool HasImage => !string.IsNullOrEmpty(TexturePath);

        public override void Clean()
        {
            base.Clean();
            _texture.Release();
            (TexturePath, _image) = (null, null);
        }

        public override void Release() => s_textureMarkPool.Release(this);

        public override void ApplyAttribute(string key, string value)
        {
            if (key == "name")
                TexturePath = value;
            else
                ApplySizeAttribute(key, value);
        }

        /// <summary>Loads the texture on the first call.</summary>
        public override void Show(SceneObject holder, bool isRaycastTarget)
        {
            _image = UGUITools.AddMissingComponent<RawImage>(holder);
            _image.RaycastTarget = isRaycastTarget;
            if (!_texture.IsLoading && !_texture.IsDone)
                _texture.Load(TexturePath!, LoadPriority.Normal);

            // The object may be new, or still show the texture of another mark.
            ShowTexture();
        }

        protected override void AddTo(ImageLists images) => images.Textures!.Add(this);

        private void ShowTexture()
        {
            if (_image == null)
                return;

            _image.Texture = _texture.Asset as Texture;
            _image.Enabled = _image.Texture != null;
        }
    }

    private sealed class FaceMark() : ImageMark(FaceMarkType)
    {
        public string? FaceId;
        public UIImageAnimationFace? Animation;

        protected override bool HasImage => !string.IsNullOrEmpty(FaceId);

        public override void Clean()
        {
            base.Clean();
            (FaceId, Animation) = (null, null);
        }

        public override void Release() => s_faceMarkPool.Release(this);

        public override void ApplyAttribute(string key, string value)
        {
            if (key == "face")
                FaceId = value;
        }

        public override void ApplyDefaults(int fontSize)
        {
            Height = fontSize;
            if (HasImage)
                FitWidthTo(UIImageAnimationFace.GetFrame(FaceId, 1));
        }

        public override void Show(SceneObject holder, bool isRaycastTarget)
        {
            var image = UGUITools.AddMissingComponent<Image>(holder);
            image.RaycastTarget = isRaycastTarget;
            Animation ??= new UIImageAnimationFace(image, FaceId!);
        }

        public void Update()
        {
            if (IsVisible)
                Animation?.Update();
        }

        protected override void AddTo(ImageLists images) => images.Faces!.Add(this);
    }
}
