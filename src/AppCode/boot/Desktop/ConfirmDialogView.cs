using Plugins.Utils;

namespace Plugins.Common;

/// <summary>
/// Asks a question with two buttons over everything else, with nothing but what the platform itself brings: no file may be
/// there yet.
/// </summary>
internal static class ConfirmDialogView
{
    private static readonly Color s_shade = new(0, 0, 0, 0.6f);
    private static readonly Color s_frame = new(0.75f, 0.6f, 0.35f);
    private static readonly Color s_panel = new(0.11f, 0.14f, 0.17f);
    private static readonly Color s_okButton = new(0.55f, 0.36f, 0.16f);
    private static readonly Color s_cancelButton = new(0.24f, 0.29f, 0.33f);
    private static readonly Color s_text = new(0.95f, 0.89f, 0.77f);

    public static void Show(ConfirmDialog dialog)
    {
        var screen = MakeScreen();
        var shade = Add(screen, Vector2.Zero, Vector2.One, Vector2.Zero);
        Fill(shade, s_shade);
        var frame = Add(shade, new Vector2(0.5f), new Vector2(0.5f), new Vector2(524, 284));
        Fill(frame, s_frame);
        var panel = Add(frame, Vector2.Zero, Vector2.One, new Vector2(-4));
        Fill(panel, s_panel);

        Write(Add(panel, new Vector2(0, 0.78f), Vector2.One, new Vector2(-48, 0)), dialog.Title, 26);
        Write(Add(panel, new Vector2(0, 0.3f), new Vector2(1, 0.78f), new Vector2(-48, 0)), dialog.Message, 19);
        var ok = AddButton(0.28f, dialog.OkLabel, s_okButton, true);
        AddButton(0.72f, dialog.CancelLabel, s_cancelButton, false);
        ok.Select();

        Button AddButton(float x, string label, Color color, bool isOk)
        {
            var place = Add(panel, new Vector2(x, 0.17f), new Vector2(x, 0.17f), new Vector2(190, 50));
            Fill(place, color);
            Write(Add(place, Vector2.Zero, Vector2.One, new Vector2(-12, 0)), label, 20);
            var button = place.AddComponent<Button>();
            button.OnClick.AddListener(() =>
            {
                screen.SceneObject.Destroy();
                dialog.Answer(isOk);
            });
            return button;
        }
    }

    private static UIRect MakeScreen()
    {
        var screen = new SceneObject("ConfirmDialog");
        screen.KeepAcrossScenes();
        var place = screen.AddComponent<UIRect>();
        screen.AddComponent<Canvas>().SortingOrder = short.MaxValue;
        screen.AddComponent<CanvasHitTester>();
        var scaler = screen.AddComponent<CanvasScaler>();

        // Wide and high windows both have room for the dialog.
        (scaler.ReferenceResolution, scaler.Match) = (new Vector2(900, 640), 0.5f);
        return place;
    }

    private static UIRect Add(UIRect parent, Vector2 anchorMin, Vector2 anchorMax, Vector2 sizeDelta)
    {
        var place = new SceneObject("Part").AddComponent<UIRect>();
        place.SetParent(parent, keepWorldPlace: false);
        (place.AnchorMin, place.AnchorMax, place.SizeDelta, place.AnchoredPosition) = (anchorMin, anchorMax, sizeDelta, Vector2.Zero);
        return place;
    }

    private static void Fill(UIRect place, Color color) => place.AddComponent<Image>().Color = color;

    private static void Write(UIRect place, string content, int size)
    {
        var text = place.AddComponent<Text>();
        (text.Content, text.Alignment, text.Color) = (content, TextAlignment.MiddleCenter, s_text);
        (text.BestFit, text.BestFitMin, text.BestFitMax) = (true, 12, size);
        text.RaycastTarget = false;
    }
}
