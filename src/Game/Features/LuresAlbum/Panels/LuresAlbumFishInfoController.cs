using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>What the player reads about the fish of a lure.</summary>
public sealed class LuresAlbumFishInfoViewModel : UpdatableModel
{
    public string TitlePhrasel { get; set; } = "";
    public string DescriptionPhrasel { get; set; } = "";

    /// <summary>What the stars are for.</summary>
    public string TooltipPhrasel { get; set; } = "";

    /// <summary>What a lure in the dark waits for.</summary>
    public string MysteriousFishDescriptionPhrasel { get; set; } = "";

    public RarityLook Rarity { get; set; } = Skin.Rarities[0];

    /// <summary>Its name, and that the lure doesn't bring this fish alone.</summary>
    public string RarityText { get; set; } = "";
    public int Stars { get; set; }
    public string RecordWeightText { get; set; } = "";

    /// <summary>Of the same catch.</summary>
    public string RecordPointsText { get; set; } = "";

    /// <summary>The keys of what it counts as.</summary>
    public List<string> FishTags { get; set; } = [];

    /// <summary>What to expect with the lure as it is.</summary>
    public string ExpectedWeightText { get; set; } = "";

    /// <summary>The lure brings one species; otherwise any of its water.</summary>
    public bool IsFish { get; set; }
    public bool IsCoveredMysteriousFish { get; set; }
    public string FisheryPreviewText { get; set; } = "";

    /// <summary>What the water's own lure can bring, and whether the player knows it.</summary>
    public IReadOnlyList<(FishContentModel Fish, bool IsCaught)> FisheryFish { get; set; } = [];
}

/// <summary>Tells about the fish of the selected lure: its name, the player's record and stars.</summary>
public sealed class LuresAlbumFishInfoController
    : BaseController<
        LuresAlbumFishInfoView,
        LuresAlbumCurrentSelectionModel,
        LuresAlbumFishInfoViewModel,
        LuresAlbumContext
    >
{
    const string NoRecord = "–";

    LureModel? Lure => Model.SelectedLure;
    FishContentModel? Fish => Lure?.Fish;

    /// <summary>The stars come from the server; until then the player's records tell them.</summary>
    public void RefreshStarMeter(string fisheryId)
    {
        if (LiveContent.StarMeterSettings.Enabled)
            Context.Game.StarMeterManager.Refresh(fisheryId, _ => OnModelUpdated(), blockInput: false);
    }

    protected override LuresAlbumFishInfoViewModel CreateViewModel()
    {
        var viewModel = new LuresAlbumFishInfoViewModel();
        FillModel(viewModel);
        return viewModel;
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnModelUpdated);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.RankingClicked,
            () =>
            {
                if (Fish is { } fish)
                    Context.Game.FishRankingManager.OpenRanking(fish.Id);
            }
        );
    }

    void OnModelUpdated()
    {
        if (ViewModel is null || Model is null)
            return;
        FillModel(ViewModel);
        ViewModel.NotifyChanged();
    }

    void FillModel(LuresAlbumFishInfoViewModel model)
    {
        var record = Fish is null ? null : Context.Game.PlayerManager.Player.Profile.GetFishRecord(Fish.Id);
        model.IsFish = Fish is not null;
        model.IsCoveredMysteriousFish = Lure is { IsUncovered: false };
        model.TitlePhrasel = Fish?.TranslationId ?? Model.SelectedFishery?.ContentItem.NoNumberTranslationId ?? "";
        model.DescriptionPhrasel =
            Fish?.DescriptionTranslationId ?? Model.SelectedFishery?.ContentItem.DescriptionId ?? "";
        model.TooltipPhrasel = LiveContent.AlbumSettings.CardsAlbumStarsTooltipPhrasel;
        model.MysteriousFishDescriptionPhrasel = Lure is { IsReadyToUncover: true }
            ? "MF_uncover_album"
            : "MF_album_collect_info_main";
        model.Rarity = Lure is null ? Skin.Rarities[0] : Skin.Rarity(Lure.Content);
        var rarity = Phrasel.GetPhrasel(Lure?.RarityNamePhrasel ?? "");
        model.RarityText = model is { IsFish: true, IsCoveredMysteriousFish: false }
            ? Phrasel.GetPhrasel("album.mostly", rarity)
            : rarity;
        model.Stars = GetStars(record);
        model.FishTags = Fish?.TagKeys ?? [];
        model.RecordWeightText = record is null ? NoRecord : Phrasel.Values.WeightConverter.Convert(record.Weight);
        model.RecordPointsText = (record?.Points ?? 0).ToString("N0", CultureInfo.CurrentCulture);
        model.ExpectedWeightText =
            Lure is { IsAvailable: true } lure && Fish is not null
                ? Phrasel.Values.WeightConverter.Convert(lure.CurrentUpgrade.Weight)
                : NoRecord;
        model.FisheryPreviewText = GetFisheryPreviewText();
        model.FisheryFish =
            Fish is null && Model.SelectedFishery is { } fishery
                ? [.. fishery.ContentItem.Fish.Select(fish => (fish, fishery.CaughtFish.Contains(fish.Id)))]
                : [];
    }

    int GetStars(FishRecordModel? record) =>
        Fish is null || Lure is not { IsUncovered: true } ? 0
        : record?.FishSize is { } size ? size.StarsCount
        : Fish.Rarity == FishRarity.SPECIAL ? 0
        : Model.SelectedFishery?.StarMeter?.Fish.FirstOrDefault(each => each.Fish.Id == Fish.Id)?.StarsCount ?? 0;

    string GetFisheryPreviewText() =>
        Model.SelectedFishery is not { } fishery ? ""
        : fishery.IsUnlocked ? Phrasel.GetPhrasel("basicCardDescription")
        : fishery.WhenItOpens();
}
