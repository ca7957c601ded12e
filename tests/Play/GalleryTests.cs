using Tarnhook.App.Gallery;
using Tarnhook.Debug;
using Tarnhook.Engine;
using static Tarnhook.Engine.At;

namespace Tarnhook.Tests.Play;

public sealed class GalleryTests
{
    public static TheoryData<int, int> Screens =>
        new()
        {
            { 1920, 1080 },
            { 1280, 800 },
            { 2560, 1080 },
        };

    [Theory]
    [MemberData(nameof(Screens))]
    public void Every_element_can_be_read_in_every_language(int width, int height)
    {
        using var engine = new Headless(width, height);
        var faults = new List<string>();
        var screen = SceneTree.Top.Child("Gallery");
        screen.Add(new CanvasScaler());
        screen.Add(new Canvas());
        int section = 0;
        foreach (string name in ElementsPage.Sections)
        {
            for (int language = 0; language < ElementsPage.Languages.Count(); language++)
            {
                var page = screen.Child(Fill.Inset(360, 24, 24, 24), name);
                engine.Await(ElementsPage.Show(page, section, language));
                engine.Run(30);
                faults.AddRange(TextFit.Faults(page).Select(fault => $"{name} {language}: {fault}"));
                page.DestroyNow();
            }
            section++;
        }
        Assert.Equal("", string.Join("\n", faults));
    }

    [Fact]
    public void Every_page_opens()
    {
        using var engine = new Headless();
        foreach (string name in Gallery.Pages)
        {
            Gallery.Open(name);
            engine.Run(5);
            SceneTree.Top.Find("Gallery")!.DestroyNow();
        }
    }
}
