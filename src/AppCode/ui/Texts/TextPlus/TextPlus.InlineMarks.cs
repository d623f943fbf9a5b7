using System.Text;
using GameEngine.ResNS;

// Marks that are pictures in the line.
public sealed partial class TextPlus
{
    /// <summary>A picture over the room that the text keeps for it.</summary>
    private abstract class InlineMark(int markType) : BaseMark(markType)
    {
        public int Width;
        public int Height;

        /// <summary>Whether it has room in the laid-out text.</summary>
        public bool IsVisible;

        /// <summary>Its middle in the element's own space.</summary>
        public float X;
        public float Y;
        public SceneObject? SceneObject;

        /// <summary>Whether the tag tells enough to show something.</summary>
        protected abstract bool HasPicture { get; }

        private bool TakesRoom => HasPicture && Width > 0 && Height > 0;

        public override void Clean()
        {
            base.Clean();
            Width = Height = 0;
            IsVisible = false;
            X = Y = 0;
            SceneObject = null;
        }

        /// <summary>Shows the picture on the image of its object.</summary>
        public abstract void Show(SceneObject picture, bool isTarget);

        protected abstract void AddTo(TraverseData traverseData);

        protected void ReadSize(string key, string value)
        {
            if (key == "width")
                Width = ToNumber(value, Width);
            else if (key == "height")
                Height = ToNumber(value, Height);
        }

        /// <summary>As high as it is, with the sprite's own shape.</summary>
        protected void TakeWidth(Sprite? sprite)
        {
            if (sprite != null)
                Width = (int)(Height * sprite.Rect.width / sprite.Rect.height);
        }

        protected override void BeforeTraverseChildrenMark(StringBuilder sb, TraverseData? traverseData)
        {
            IsVisible = false;
            if (!TakesRoom)
                return;

            if (traverseData != null)
                AddTo(traverseData);
            sb.Append($"<quad size={Height} height={Height} width={Width}/>");
        }

        protected override void TraverseVertexImplement(VertexData vertexData)
        {
            IsVisible = TakesRoom && StartIndex < vertexData.CharacterCount;
            (X, Y) = IsVisible ? vertexData.GetMiddle(StartIndex) : (0, 0);
        }
    }

    private sealed class SpriteMark() : InlineMark(SpriteType)
    {
        public string? Atlas;
        public string? Name;

        protected override bool HasPicture => true;

        public override void Clean()
        {
            base.Clean();
            (Atlas, Name) = (null, null);
        }

        public override void Release() => s_spriteMarkPool.Release(this);

        public override void Read(string key, string value)
        {
            if (key == "atlas")
                Atlas = value;
            else if (key == "name")
                Name = value;
            else
                ReadSize(key, value);
        }

        public override void FinishReading(int fontSize)
        {
            Atlas ??= DefaultAtlas;
            if (Height == 0)
                Height = fontSize;
            if (Width == 0)
                TakeWidth(GetSprite(Atlas, Name));
        }

        public override void Show(SceneObject picture, bool isTarget)
        {
            var image = UGUITools.AddMissingComponent<Image>(picture);
            image.RaycastTarget = isTarget;
            image.Sprite = GetSprite(Atlas, Name);

            // Without a sprite an image is a plain square.
            image.Enabled = image.Sprite != null;
        }

        protected override void AddTo(TraverseData traverseData) => traverseData.Sprites!.Add(this);
    }

    private sealed class TextureMark() : InlineMark(TextureType)
    {
        public string? Name;

        private RawImage? _image;
        private ResItem? _item;
        private ResManager.LoadFinished? _request;

        protected override bool HasPicture => !string.IsNullOrEmpty(Name);

        public override void Clean()
        {
            base.Clean();
            if (_item != null)
                _item.ReleaseRef();
            else if (_request != null)
                ResManager.Instance.CancelLoadRes(Name!, _request);

            (Name, _image, _item, _request) = (null, null, null, null);
        }

        public override void Release() => s_textureMarkPool.Release(this);

        public override void Read(string key, string value)
        {
            if (key == "name")
                Name = value;
            else
                ReadSize(key, value);
        }

        /// <summary>Loads the texture once; later calls find it in place.</summary>
        public override void Show(SceneObject picture, bool isTarget)
        {
            _image = UGUITools.AddMissingComponent<RawImage>(picture);
            _image.RaycastTarget = isTarget;
            if (_request != null)
                return;

            // The object may have shown another one.
            ShowTexture(null);
            ResManager.LoadFinished? request = null;
            request = result => OnLoaded(request!, result);
            _request = request;
            ResManager.Instance.LoadRes(Name!, request);
        }

        protected override void AddTo(TraverseData traverseData) => traverseData.Textures!.Add(this);

        private void OnLoaded(ResManager.LoadFinished request, LoadResult result)
        {
            // A request can't be taken back in another language, and the mark may show another picture by now.
            if (request != _request)
            {
                result.item?.ReleaseRef();
                return;
            }

            _item = result.item;
            ShowTexture(result.item?.res as Texture);
        }

        private void ShowTexture(Texture? texture)
        {
            if (_image == null)
                return;

            _image.Texture = texture;
            _image.Enabled = texture != null;
        }
    }

    private sealed class FaceMark() : InlineMark(FaceType)
    {
        public string? Id;
        public UIImageAnimationFace? Animation;

        protected override bool HasPicture => !string.IsNullOrEmpty(Id);

        public override void Clean()
        {
            base.Clean();
            (Id, Animation) = (null, null);
        }

        public override void Release() => s_faceMarkPool.Release(this);

        public override void Read(string key, string value)
        {
            if (key == "face")
                Id = value;
        }

        public override void FinishReading(int fontSize)
        {
            Height = fontSize;
            if (HasPicture)
                TakeWidth(UIImageAnimationFace.GetFrame(Id, 1));
        }

        public override void Show(SceneObject picture, bool isTarget)
        {
            var image = UGUITools.AddMissingComponent<Image>(picture);
            image.RaycastTarget = isTarget;
            Animation ??= new UIImageAnimationFace(image, Id!);
        }

        public void Update()
        {
            if (IsVisible)
                Animation?.Update();
        }

        protected override void AddTo(TraverseData traverseData) => traverseData.Faces!.Add(this);
    }
}
