using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Tutorials;

/// <summary>A feature explains itself. Any info button can open it.</summary>
public sealed class FeatureTutorialWindowState
    : BaseWindowState<
        FeatureTutorialWindowState,
        FeatureTutorialMainController,
        FeatureTutorialMainView,
        FeatureTutorialWindowContentModel,
        FeatureTutorialViewModel,
        TarnhookContext
    >
{
    /// <summary>Starts on the tab of this name instead of the first. To be called as the state is created.</summary>
    public void SetInitialTab(string? tabName)
    {
        if (!string.IsNullOrEmpty(tabName))
            Controller.SetInitialTab(StateModel.Tabs.FindIndex(tab => tab.NameTranslationId == tabName));
    }

    /// <summary>
    /// Puts a button below the text that begins what it explains. Who closes the window does not begin. To be called as the
    /// state is created.
    /// </summary>
    /// <param name="key">What the button says.</param>
    public void Offer(string key, Action begin) => Controller.Offer(key, begin);
}

public sealed class FeatureTutorialViewModel : IModel
{
    public Adapter? TabsAdapter { get; set; }
    public UpdatableModel<int> SelectedTab { get; set; } = new(0);
    public UpdatableModel<string> DescriptionPhrasel { get; } = new("");
    public UpdatableModel<ILoadEntry?> BannerLoadableImageEntry { get; } = new(null);

    /// <summary>The picture begins where one begins to read.</summary>
    public bool LooksAhead { get; set; }
    public string TitlePhrasel { get; set; } = "";

    /// <summary>On the button below; none without one.</summary>
    public string? OfferPhrasel { get; set; }
}

/// <inheritdoc cref="FeatureTutorialWindowState"/>
public sealed class FeatureTutorialMainController
    : BaseMainController<
        FeatureTutorialMainView,
        FeatureTutorialWindowContentModel,
        FeatureTutorialViewModel,
        TarnhookContext
    >
{
    int initialTab;
    (string Key, Action Begin)? offer;

    /// <param name="tab">Below zero no tab is selected, and the first one is shown.</param>
    public void SetInitialTab(int tab) => initialTab = tab;

    public void Offer(string key, Action begin) => offer = (key, begin);

    protected override FeatureTutorialViewModel CreateViewModel()
    {
        var selected = new UpdatableModel<int>(initialTab);
        var tabs = Model.Tabs.Select(
            (tab, i) => new TabButtonModel<int>(i, selected, Phrasel.GetPhrasel(tab.NameTranslationId))
        );
        var viewModel = new FeatureTutorialViewModel
        {
            SelectedTab = selected,
            TabsAdapter = new TkUniformListAdapter<TabButtonModel>(TabButtons.Tab, tabs),
            TitlePhrasel = Phrasel.GetPhrasel(Model.TitleTranslationId),
            OfferPhrasel = offer?.Key,
        };
        Show(viewModel);
        return viewModel;
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.offerButton.OnClick,
            () =>
            {
                Context.GoBackToPreviousState();
                offer?.Begin();
            }
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(ViewModel.SelectedTab, (int _) => OnTabsChanged());
    }

    void OnTabsChanged()
    {
        Show(ViewModel);
        View?.ResetScroll();
    }

    void Show(FeatureTutorialViewModel viewModel)
    {
        var tab = Model.Tabs.ElementAtOrDefault(Math.Max(0, viewModel.SelectedTab.Value));
        viewModel.DescriptionPhrasel.Value = tab?.DescriptionTranslationId ?? "";
        // The scale of a fight has the same ends for everybody.
        viewModel.LooksAhead = tab?.Banner?.DefaultModel.AssetName != "line";
        viewModel.BannerLoadableImageEntry.Value = tab?.Banner?.ToDefaultEntry();
    }
}

/// <inheritdoc cref="FeatureTutorialWindowState"/>
public sealed class FeatureTutorialMainView : TkMainView<FeatureTutorialViewModel>
{
    public required Label titlePhraselText;
    public required ViewContainer tabContainer;
    public required LoadableImage bannerLoadableImage;

    /// <summary>It takes its room with it.</summary>
    public required Node banner;
    public required PhraselText descriptionPhraselText;
    public required ScrollArea scrollArea;
    public required TkButton offerButton;
    public required PhraselText offerText;

    public void ResetScroll() => scrollArea.Normalized = new(0, 1);

    protected override void OnModelChanged(FeatureTutorialViewModel? oldModel, FeatureTutorialViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        tabContainer.Setup(newModel.TabsAdapter);
        titlePhraselText.Text = newModel.TitlePhrasel;
        offerButton.Node.Active = newModel.OfferPhrasel is not null;
        closeButton.IsMain = newModel.OfferPhrasel is null;
        if (newModel.OfferPhrasel is { } offer)
            offerText.Setup(offer);
        scrollArea.Node.Place(Fill.Inset(56, 172, 56, newModel.OfferPhrasel is null ? 40 : 150));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.DescriptionPhrasel, descriptionPhraselText.Setup);
        ModelObserver.Observe(Model.BannerLoadableImageEntry, ShowBanner);
    }

    void ShowBanner(ILoadEntry? entry)
    {
        banner.Active = entry is not null;
        if (entry is null)
            return;
        bannerLoadableImage.Node.Scale = new(Model.LooksAhead && Node.IsMirrored ? -1 : 1, 1, 1);
        bannerLoadableImage.Setup(entry);
    }
}

static class FeatureTutorialLayout
{
    [Window(typeof(FeatureTutorialWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<FeatureTutorialMainView> Window = new(
        "tutorials/help",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1320, 880), thing: "help");
            var tabs = popup.Put(TabButtons.Row, Top(76).Up(-72));
            var scroll = popup.Scroll(Fill.Inset(56, 172, 56, 40));
            scroll.Content.Add(
                new VerticalGroup
                {
                    Spacing = 28,
                    ControlWidth = true,
                    ControlHeight = true,
                    ExpandWidth = true,
                }
            );
            scroll.Content.Add(new FitContent { Height = true });
            var frame = scroll.Content.Child(Fill, "Banner");
            frame.Add(new LayoutItem { Min = new(-1, 395), Preferred = new(-1, 395) });
            var offer = popup.FootButton(Skin.Red).AsMain();
            return new()
            {
                closeButton = popup.Close,
                titlePhraselText = popup.Title,
                tabContainer = tabs,
                bannerLoadableImage = frame.FramedPicture(Fill, radius: 24),
                banner = frame,
                descriptionPhraselText = scroll.Content.Phrase(Fill, Skin.Text.Body.Sized(34).ToLeft),
                scrollArea = scroll,
                offerButton = offer,
                offerText = offer.Phrase(Fill.Inset(22, 0, 22, 4), Skin.Text.Button.Edged(Skin.Red.Deep)),
            };
        }
    )
    {
        Open = Examples.Window<FeatureTutorialWindowState, FeatureTutorialWindowContentModel>(_ =>
            LiveContent.GetFeatureTutorialWindowContentModel("how_to_play")!
        ),
    };
}
