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
    public required FishGrid fisheryFish;
    public required StarRow lureStarsView;
    public required Label recordWeightText;
    public required Label expectedWeightText;
    public required Label rarity;

    /// <summary>Who has caught the heaviest.</summary>
    public required TkButton rankingButton;

    [States("fish", "fishery", "covered")]
    public required TarnhookStateSwitch contentStateSwitch;

    public OrderedDelegate RankingClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(rankingButton.OnClick, RankingClicked.Invoke);
    }

    public override void OnModelUpdated()
    {
        base.OnModelUpdated();
        if (Model is null)
            return;
        fishName.Setup(Model.IsCoveredMysteriousFish ? "album.covered" : Model.TitlePhrasel);
        fishDescription.Setup(
            Model.IsCoveredMysteriousFish ? Model.MysteriousFishDescriptionPhrasel : Model.DescriptionPhrasel
        );
        fisheryPreviewText.Text = Model.FisheryPreviewText;
        fisheryFish.Show(Model.FisheryFish);
        rankingButton.Node.Active = Model.HasRecord;
        lureStarsView.Lit = Model.Stars;
        recordWeightText.Text = Model.RecordWeightText;
        expectedWeightText.Text = Model.ExpectedWeightText;
        var look = Skin.Rarity(Model.Rarity);
        rarity.Text = Phrasel.GetPhrasel("rarity." + Model.Rarity);
        rarity.Tint = look.Tone.Light;
        contentStateSwitch.ChangeState(
            Model.IsCoveredMysteriousFish ? "covered"
            : Model.IsFish ? "fish"
            : "fishery"
        );
    }
}
