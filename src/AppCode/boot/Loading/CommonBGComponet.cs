using Plugins.Utils;

namespace Plugins.UI;

/// <summary>A background that shows the image of <see cref="CommonBG"/>.</summary>
public sealed class CommonBGComponet : Component
{
    private UIRect _uiRect = null!;
    private Image _image = null!;

    /// <summary>Notified when the background is destroyed.</summary>
    internal CommonBG? Owner { get; set; }

    public void SetParent(Transform parent)
    {
        Transform.SetParent(parent, keepWorldPosition: false);
        Transform.SetAsFirstSibling();
        _uiRect.AnchoredPosition3D = Vector3.Zero;
    }

    /// <summary>Sets the image. Null makes the background transparent.</summary>
    public void SetTexture(Texture2D? tex)
    {
        _image.Color = Color.White with { a = tex == null ? 0 : 1 };
        if (tex != null)
            _image.Sprite = new Sprite(tex, new Rect(0, 0, tex.Width, tex.Height), Vector2.Zero);
        ResizeImg();
    }

    protected override void OnCreated()
    {
        _uiRect = AddComponent<UIRect>();
        _image = AddComponent<Image>();
    }

    protected override void OnEnabled()
    {
        ScreenResizeHelper.AddCallback(ResizeImg);
        ResizeImg();
    }

    protected override void OnDisabled() => ScreenResizeHelper.RemoveCallback(ResizeImg);

    protected override void OnDestroyed() => Owner?.RemoveBG(SceneObject);

    /// <summary>Keeps the image's own size, but enlarges it if it wouldn't cover the screen.</summary>
    private void ResizeImg()
    {
        if (_image.Sprite is not Sprite sprite)
            return;

        var size = sprite.Rect.Size;
        var screen = ScreenResizeHelper.ScreenSize() / size;
        _uiRect.SizeDelta = size * Math.Max(1, Math.Max(screen.X, screen.Y));
    }
}
