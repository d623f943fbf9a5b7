using System.Text;
using GameEngine.ResNS;

// Marks that are pictures in the line.
public sealed partial class TextPlus
{
    /// <summary>A picture over the room that the text keeps for it.</summary>
    private abstract class InlineMark(int markType) : BaseMark(markType)
    {
        public int width;
        public int height;

        /// <summary>Whether it has room in the laid-out text.</summary>
        public bool visible;

        /// <summary>Its middle in the element's own space.</summary>
        public float x;
        public float y;
        public SceneObject? gameObject;

        /// <summary>Whether the tag tells enough to show something.</summary>
        protected abstract bool HasPicture { get; }

        private bool TakesRoom => HasPicture && width > 0 && height > 0;

        public override void Clean()
        {
            base.Clean();
            width = height = 0;
            visible = false;
            x = y = 0;
            gameObject = null;
        }

        /// <summary>Shows the picture on the image of its object.</summary>
        public abstract void Show(SceneObject picture, bool isTarget);

        protected abstract void AddTo(TraverseData traverseData);

        protected void ReadSize(string key, string value)
        {
            if (key == "width")
                width = ToNumber(value, width);
            else if (key == "height")
                height = ToNumber(value, height);
        }

        /// <summary>As high as it is, with the sprite's own shape.</summary>
        protected void TakeWidth(Sprite? sprite)
        {
            if (sprite != null)
                width = (int)(height * sprite.Rect.width / sprite.Rect.height);
        }

        protected override void BeforeTraverseChildrenMark(StringBuilder sb, TraverseData? traverseData)
        {
            visible = false;
            if (!TakesRoom)
                return;

            if (traverseData != null)
                AddTo(traverseData);
            sb.Append($"<quad size={height} height={height} width={width}/>");
        }

        protected override void TraverseVertexImplement(VertexData vertexData)
        {
            visible = TakesRoom && startIndex < vertexData.characterCount;
            (x, y) = visible ? vertexData.GetMiddle(startIndex) : (0, 0);
        }
    }

    private sealed class SpriteMark() : InlineMark(SpriteType)
    {
        public string? atlas;
        public string? name;

        protected override bool HasPicture => true;

        public override void Clean()
        {
            base.Clean();
            (atlas, name) = (null, null);
        }

        public override void Release() => s_spriteMarkPool.Release(this);

        public override void Read(string key, string value)
        {
            if (key == "atlas")
                atlas = value;
            else if (key == "name")
                name = value;
            else
                ReadSize(key, value);
        }

        public override void FinishReading(int fontSize)
        {
            atlas ??= DefaultAtlas;
            if (height == 0)
                height = fontSize;
            if (width == 0)
                TakeWidth(GetSprite(atlas, name));
        }

        public override void Show(SceneObject picture, bool isTarget)
        {
            var image = UGUITools.AddMissingComponent<Image>(picture);
            image.RaycastTarget = isTarget;
            image.Sprite = GetSprite(atlas, name);

            // Without a sprite an image is a plain square.
            image.Enabled = image.Sprite != null;
        }

        protected override void AddTo(TraverseData traverseData) => traverseData.spriteMarks!.Add(this);
    }

    private sealed class TextureMark() : InlineMark(TextureType)
    {
        public string? name;

        private RawImage? _image;
        private ResItem? _item;
        private ResManager.LoadFinished? _request;

        protected override bool HasPicture => !string.IsNullOrEmpty(name);

        public override void Clean()
        {
            base.Clean();
            if (_item != null)
                _item.ReleaseRef();
            else if (_request != null)
                ResManager.Instance.CancelLoadRes(name!, _request);

            (name, _image, _item, _request) = (null, null, null, null);
        }

        public override void Release() => s_textureMarkPool.Release(this);

        public override void Read(string key, string value)
        {
            if (key == "name")
                name = value;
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
            ResManager.Instance.LoadRes(name!, request);
        }

        protected override void AddTo(TraverseData traverseData) => traverseData.textureMarks!.Add(this);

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
        public string? id;
        public UIImageAnimationFace? animation;

        protected override bool HasPicture => !string.IsNullOrEmpty(id);

        public override void Clean()
        {
            base.Clean();
            (id, animation) = (null, null);
        }

        public override void Release() => s_faceMarkPool.Release(this);

        public override void Read(string key, string value)
        {
            if (key == "face")
                id = value;
        }

        public override void FinishReading(int fontSize)
        {
            height = fontSize;
            if (HasPicture)
                TakeWidth(UIImageAnimationFace.GetFrame(id, 1));
        }

        public override void Show(SceneObject picture, bool isTarget)
        {
            var image = UGUITools.AddMissingComponent<Image>(picture);
            image.RaycastTarget = isTarget;
            animation ??= new UIImageAnimationFace(image, id!);
        }

        public void Update()
        {
            if (visible)
                animation?.Update();
        }

        protected override void AddTo(TraverseData traverseData) => traverseData.faceMarks!.Add(this);
    }
}
