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
        ("Popups", PopupElements.Build),
        ("Tooltips", PopupElements.BuildTooltips),
        ("Cards", CardElements.Build),
        ("Rewards", CardElements.BuildRewards),
        ("Bars", BarElements.Build),
    ];
    static readonly (string Name, string Code)[] languages =
    [
        ("English", "en-US"),
        ("Long", "en-XA"),
        ("Backward", "ar-XB"),
    ];

    static int section;
    static int language;

    [GalleryPage("Elements", 51)]
    static void Build(Node page) => MainThread.Forget(Show(page));

    static async Task Show(Node page)
    {
        Stage.Open();
        await LocalizationsService.Setup(languages[language].Code);
        if (page.IsDestroyed)
            return;
        foreach (var child in page.Children.ToArray())
            child.DestroyNow();
        new PhraselManager().Setup(new PhraselModel());
        sections[section].Build(page.Child(Fill.Inset(0, 84, 0, 0), "Elements"));
        Tabs(page, 0, [.. sections.Select(s => s.Name)], section, chosen => section = chosen);
        Tabs(page, 1, [.. languages.Select(l => l.Name)], language, chosen => language = chosen);
    }

    static void Tabs(Node page, int side, string[] names, int shown, Action<int> choose)
    {
        const float width = 146;
        var bar = page.Panel(Spot(side, 1, names.Length * width + 10, 64), Skin.Well);
        for (int i = 0; i < names.Length; i++)
        {
            int own = i;
            var tab = bar.Tab(Left(width).Along(5 + i * width), names[i]);
            tab.IsToggled = i == shown;
            tab.OnClick += () =>
            {
                choose(own);
                MainThread.Forget(Show(page));
            };
        }
    }
}
