/// <summary>An option of a dropdown.</summary>
[LuaVisible]
public sealed class OptionData
{
    public OptionData()
    {
    }

    public OptionData(string text) => this.text = text;

    public OptionData(Sprite image) => this.image = image;

    public OptionData(string text, Sprite image) => (this.text, this.image) = (text, image);

    [Saved]
    public string? text { get; set; }

    [Saved]
    public Sprite? image { get; set; }

    internal void ShowOn(Text? label, Image? icon)
    {
        if (label != null)
            label.Content = text ?? "";
        if (icon == null)
            return;

        icon.Sprite = image;
        icon.Enabled = image != null;
    }
}
