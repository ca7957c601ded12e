using System.Reflection;
using Tarnhook.Engine;
using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

/// <summary>Shows every feature of the engine, a page for each.</summary>
sealed class Gallery : Component
{
    readonly List<(GalleryPageAttribute About, MethodInfo Build)> pages = Find();
    readonly List<Box> tabs = [];
    Node? page;
    int shown = -1;

    public static IEnumerable<string> Pages => Find().Select(page => page.Item1.Name);

    /// <summary>Opens the page whose name begins so, else the first one.</summary>
    public static void Open(string name)
    {
        _ = LocalizationsService.Setup(language: null);
        new PhraselManager().Setup(new WrittenTexts());
        var screen = SceneTree.Top.Child("Gallery");
        screen.Add(new CanvasScaler());
        screen.Add(new Canvas());
        screen.Add(new Box { Ramp = new Ramp((0, Look.Deep), (1, Look.Panel)), RampAngle = 90 });
        var gallery = screen.Add(new Gallery());
        int first = gallery.pages.FindIndex(p => p.About.Name.StartsWith(name, StringComparison.OrdinalIgnoreCase));
        gallery.Show(Math.Max(0, first));
    }

    protected override void WhenBuilt()
    {
        var list = this.Scroll(Left(300).Inset(24, 24, 0, 24)).Content;
        list.Add(new VerticalGroup { Spacing = 8 });
        list.Add(new FitContent { Height = true });
        for (int i = 0; i < pages.Count; i++)
        {
            int own = i;
            var tab = list.Box(Centre(300, 56), Look.Well);
            tab.Radius = 16;
            tab.Add(new Press { Pressed = () => Show(own) });
            tab.Text(Fill.Inset(20, 0, 20, 0), Look.Text with { Align = new(0, 0.5f) }, pages[i].About.Name);
            tabs.Add(tab);
        }
    }

    protected override void EachFrame()
    {
        if (Keyboard.Down(KeyCode.PageDown))
            Show((shown + 1) % pages.Count);
        if (Keyboard.Down(KeyCode.PageUp))
            Show((shown + pages.Count - 1) % pages.Count);
        if (Keyboard.Down(KeyCode.F11))
            Screen.FullScreen = !Screen.FullScreen;
    }

    void Show(int index)
    {
        if (index == shown)
            return;
        shown = index;
        for (int i = 0; i < tabs.Count; i++)
            tabs[i].Tint = i == index ? Look.Blue : Look.Well;
        page.Live?.DestroyNow();
        page = this.Child(Fill.Inset(360, 24, 24, 24), pages[index].About.Name);
        try
        {
            pages[index].Build.Invoke(null, [page]);
        }
        catch (TargetInvocationException e)
        {
            EngineLog.Exception(e.InnerException ?? e, pages[index].About.Name);
        }
    }

    static List<(GalleryPageAttribute, MethodInfo)> Find() =>
        [
            .. from type in typeof(Gallery).Assembly.GetTypes()
            from method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
            let about = method.GetCustomAttribute<GalleryPageAttribute>()
            where about is not null
            orderby about.Place, about.Name
            select (about, method),
        ];
}

/// <summary>What is no key stands as it is written: the pages of the gallery say it themselves.</summary>
sealed class WrittenTexts : IPhraselModel
{
    readonly PhraselModel texts = new();

    public string GetPhrasel(string? id) => texts.GetPhrasel(id) is var text && text == "#" + id ? id! : text;
}
