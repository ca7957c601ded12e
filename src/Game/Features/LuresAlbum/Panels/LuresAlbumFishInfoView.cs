using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>The panel beside the fish.</summary>
public sealed class LuresAlbumFishInfoView : BaseUpdatableView<LuresAlbumFishInfoViewModel>
{
    public required PhraselText fishName;

    /// <summary>Of a fish, or of one that is still in the dark.</summary>
    public required PhraselText fishDescription;

    /// <summary>Of a water whose lure brings any fish.</summary>
    public required Label fisheryPreviewText;

    /// <summary>What rods may be made for, and how it fights.</summary>
    public required FishTagsControlElement fishTagsControlElement;
    public required FishGrid fisheryFish;
    public required StarRow lureStarsView;

    /// <summary>Says what the stars are for.</summary>
    public required TkButton tooltipInfoButton;
    public required Label recordWeightText;
    public required Label recordPointsText;
    public required Label expectedWeightText;
    public required Label rarity;

    /// <summary>Who has caught the heaviest.</summary>
    public required TkButton rankingButton;

    [States("fish", "fishery", "covered")]
    public required TarnhookStateSwitch contentStateSwitch;

    Sequence? change;
    string shown = "";

    public OrderedDelegate RankingClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(rankingButton.OnClick, RankingClicked.Invoke);
        Listen(tooltipInfoButton.OnClick, ShowInfoTooltip);
    }

    void ShowInfoTooltip()
    {
        if (Model.TooltipPhrasel.Length > 0)
            ControlAccess?.Overlay?.ShowTooltip(
                TooltipModel.CreateWithText(lureStarsView, Model.TooltipPhrasel, true, TooltipPosition.BelowMiddle),
                true
            );
    }

    /// <summary>What is said comes with its fish.</summary>
    void ComeIn()
    {
        if (Model.TitlePhrasel == shown)
            return;
        change.Live?.Kill();
        if (shown.Length > 0)
            change = Sequence.Run(
                this,
                Step.Fade(this, 0, 0),
                Step.Scale(this, .96f, 0),
                Step.Fade(this, 1, .25f),
                Step.Join(Step.Scale(this, 1, .25f, Curve.EaseOut))
            );
        shown = Model.TitlePhrasel;
    }

    public override void OnModelUpdated()
    {
        base.OnModelUpdated();
        if (Model is null)
            return;
        ComeIn();
        fishName.Setup(Model.IsCoveredMysteriousFish ? "album.covered" : Model.TitlePhrasel);
        fishDescription.Setup(
            Model.IsCoveredMysteriousFish ? Model.MysteriousFishDescriptionPhrasel : Model.DescriptionPhrasel
        );
        fisheryPreviewText.Text = Model.FisheryPreviewText;
        fisheryFish.Show(Model.FisheryFish);
        fishTagsControlElement.Setup(new() { FishTags = Model.FishTags });
        rankingButton.Node.Active = Model is { IsFish: true, IsCoveredMysteriousFish: false };
        lureStarsView.Lit = Model.Stars;
        recordWeightText.Text = Model.RecordWeightText;
        recordPointsText.Text = Model.RecordPointsText;
        expectedWeightText.Text = Model.ExpectedWeightText;
        rarity.Text = Model.RarityText;
        rarity.Tint = Model.Rarity.Tone.Deep;
        contentStateSwitch.ChangeState(
            Model.IsCoveredMysteriousFish ? "covered"
            : Model.IsFish ? "fish"
            : "fishery"
        );
    }
}
