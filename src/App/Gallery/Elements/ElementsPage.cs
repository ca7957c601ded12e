using Tarnhook.Engine;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

/// <summary>The elements that windows are made of, in all their looks and in each of the game's languages.</summary>
static class ElementsPage
{
    static readonly (string Name, Action<Node> Build)[] sections =
    [
        ("Buttons", ButtonElements.Build),
        ("Bars", BarElements.Build),
        ("Popups", PopupElements.Build),
        ("Asking", QuestionElements.Build),
        ("Window", WindowElements.Build),
        ("Places", PlaceElements.Build),
        ("Parts", PartElements.Build),
        ("Choices", ChoiceElements.Build),
        ("Moving", MovingElements.Build),
        ("Gains", GainElements.Build),
        ("Pages", PageElements.Build),
        ("Tooltips", TooltipElements.Build),
        ("Cards", CardElements.Build),
        ("Rods", RodElements.Build),
        ("Rarities", RarityElements.Build),
        ("Rewards", RewardSlots.Build),
        ("Sizes", ElementSizes.Build),
    ];
    static readonly (string Name, string Code)[] languages =
    [
        ("English", "en-US"),
        ("German", "de-DE"),
        ("Long", "en-XA"),
        ("Backward", "ar-XB"),
    ];

    public static IEnumerable<string> Sections => sections.Select(s => s.Name);
    public static IEnumerable<string> Languages => languages.Select(l => l.Name);

    [GalleryPage("Elements", 51)]
    static void Build(Node page) => MainThread.Forget(Show(page, 0, 0));

    public static async Task Show(Node page, int section, int language)
    {
        Stage.Open();
        await LocalizationsService.Setup(languages[language].Code);
        if (page.IsDestroyed)
            return;
        foreach (var child in page.Children.ToArray())
            child.DestroyNow();
        new PhraselManager().Setup(new WrittenTexts());
        var room = page.Child(Fill.Inset(0, 84, 0, 0), "Elements");
        sections[section].Build(room.Add(new Fitting()).Sheet);
        Tabs(page, 0, 68, [.. Sections], section, chosen => Show(page, chosen, language));
        Tabs(page, 1, 84, [.. Languages], language, chosen => Show(page, section, chosen));
    }

    static void Tabs(Node page, int side, float width, string[] names, int shown, Func<int, Task> choose)
    {
        var bar = page.Panel(Spot(side, 1, names.Length * width + 10, 64), Skin.Well);
        for (int i = 0; i < names.Length; i++)
        {
            int own = i;
            var tab = bar.Tab(Left(width).Along(5 + i * width), names[i]);
            var label = tab.Node.Below<Label>()!;
            label.Style = label.Style.Sized(19);
            label.Node.Place(Fill.Inset(2, 0, 2, 0));
            tab.IsToggled = i == shown;
            tab.OnClick += () => MainThread.Forget(choose(own));
        }
    }

    /// <summary>A sheet of one size that shrinks with a window that is too low for it.</summary>
    sealed class Fitting : Component
    {
        const float Width = 1536;
        const float Height = 948;

        public Node Sheet { get; private set; } = null!;

        protected override void WhenBuilt()
        {
            Sheet = this.Child(Spot(0, 1, Width, Height).Turn(0, 1), "Sheet");
            WhenResized();
        }

        protected override void WhenResized() =>
            Sheet?.Scale = new(Math.Clamp(Math.Min(Node.Size.X / Width, Node.Size.Y / Height), .1f, 1));
    }
}

/// <summary>Captions, and things side by side.</summary>
static class Sheets
{
    static readonly TextStyle caption = Skin.Text.Label.Sized(22).ToLeft;

    /// <summary>A strip of the sheet with a word on what it shows.</summary>
    public static Node Strip(this Node sheet, ref float down, float height, string text)
    {
        sheet.Text(Top(28).Up(-down), caption, text);
        var strip = sheet.Child(Top(height).Up(-down - 32), text);
        down += height + 54;
        return strip;
    }

    /// <summary>A popup stands in the middle of a whole screen; of that only its surroundings are shown.</summary>
    public static Node Screen(this Node row, At at, float scale)
    {
        var view = row.Clip(at);
        var screen = view.Child(Centre(view.Node.Size.X / scale, 1080), "Screen");
        screen.Scale = new(scale);
        return screen;
    }
}
