using Plugins.Utils;

namespace Plugins.Common;

/// <summary>Modal dialog with two buttons. Uses only built-in resources, since it may appear before any game file is loaded.</summary>
internal static class ConfirmDialogView
{
    private static readonly Color s_backdropColor = new(0, 0, 0, 0.97f);
    private static readonly Color s_frameColor = new(0.75f, 0.6f, 0.35f);
    private static readonly Color s_panelColor = new(0.11f, 0.14f, 0.17f);
    private static readonly Color s_okButtonColor = new(0.55f, 0.36f, 0.16f);
    private static readonly Color s_cancelButtonColor = new(0.24f, 0.29f, 0.33f);
    private static readonly Color s_textColor = new(0.95f, 0.89f, 0.77f);

    public static void Show(ConfirmDialog dialog)
    {
        var screen = CreateCanvasRect();
        var shade = AddRect(screen, Vector2.Zero, Vector2.One, Vector2.Zero);
        Fill(shade, s_backdropColor);
        var frame = AddRect(shade, new Vector2(0.5f), new Vector2(0.5f), new Vector2(524, 284));
        Fill(frame, s_frameColor);
        var panel = AddRect(frame, Vector2.Zero, Vector2.One, new Vector2(-4));
        Fill(panel, s_panelColor);

        AddText(AddRect(panel, new Vector2(0, 0.78f), Vector2.One, new Vector2(-48, 0)), dialog.Title, 26);
        AddText(AddRect(panel, new Vector2(0, 0.3f), new Vector2(1, 0.78f), new Vector2(-48, 0)), dialog.Message, 19);
        var ok = AddButton(0.28f, dialog.OkLabel, s_okButtonColor, true);
        AddButton(0.72f, dialog.CancelLabel, s_cancelButtonColor, false);
        ok.Select();

        Button AddButton(float x, string label, Color color, bool isOk)
        {
            var rect = AddRect(panel, new Vector2(x, 0.17f), new Vector2(x, 0.17f), new Vector2(190, 50));
            Fill(rect, color);
            AddText(AddRect(rect, Vector2.Zero, Vector2.One, new Vector2(-12, 0)), label, 20);
            var button = rect.AddComponent<Button>();
            button.OnClick.AddListener(() =>
            {
                screen.SceneObject.Destroy();
                dialog.OnAnswered(isOk);
            });
            return button;
        }
    }

    private static UIRect CreateCanvasRect()
    {
        var screen = new SceneObject("ConfirmDialog");
        screen.KeepAcrossScenes();
        var rect = screen.AddComponent<UIRect>();
        screen.AddComponent<Canvas>().SortingOrder = short.MaxValue;
        screen.AddComponent<CanvasRaycaster>();
        var scaler = screen.AddComponent<CanvasScaler>();

        // The dialog fits into both wide and tall windows.
        (scaler.ReferenceResolution, scaler.HeightWeight) = (new Vector2(900, 640), 0.5f);
        return rect;
    }

    private static UIRect AddRect(UIRect parent, Vector2 anchorMin, Vector2 anchorMax, Vector2 sizeDelta)
    {
        var rect = new SceneObject("Part").AddComponent<UIRect>();
        rect.SetParent(parent, keepWorldPosition: false);
        (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta, rect.AnchoredPosition) = (anchorMin, anchorMax, sizeDelta, Vector2.Zero);
        return rect;
    }

    private static void Fill(UIRect rect, Color color) => rect.AddComponent<Image>().Color = color;

    private static void AddText(UIRect rect, string content, int size)
    {
        var text = rect.AddComponent<Text>();
        (text.Content, text.Alignment, text.Color) = (content, TextAlignment.MiddleCenter, s_textColor);
        (text.BestFit, text.BestFitMin, text.BestFitMax) = (true, 12, size);
        text.RaycastTarget = false;
    }
}
