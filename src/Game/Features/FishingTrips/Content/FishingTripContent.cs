using System.Globalization;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.FishingTrips;

/// <summary>What a trip is about. The server tells it once.</summary>
public sealed class FishingTripContentModel(FishingTripDynamicModel record)
{
    public string Id { get; } = record.id ?? "";
    public string TitleId { get; } = record.titleId ?? "";
    public string DescriptionId { get; } = record.descriptionId ?? "";
    public AssetBundleEntryModel? Icon { get; } = AssetBundleEntryModel.Create(record.icon);
    public AssetBundleEntryModel? Thumbnail { get; } = AssetBundleEntryModel.Create(record.thumbnail);
    public int Priority => record.priority;
    public FishingTripMapContentModel MapContentModel { get; } = new(record);

    /// <summary>The reward for so many points.</summary>
    public string MainRewardId { get; } = record.mainReward ?? "";
    public int MaxPoints => record.maxPoints;

    /// <summary>What most tasks cost; empty when none costs anything.</summary>
    public string MainCurrencyId { get; } = record.mainCurrency ?? "";

    /// <summary>Explains trips to whoever sees one for the first time.</summary>
    public string? InfoPopupId => record.newInfoPopupId;
}

/// <summary>The sea of a trip: where one can sail, and what all else looks like.</summary>
public sealed class FishingTripMapContentModel
{
    /// <summary>Nothing that is sent may make the game build a larger sea.</summary>
    const int MostFields = 10_000;

    public FishingTripMapContentModel(FishingTripDynamicModel record)
    {
        int border = record.mapSize?.borderOffset ?? 0;
        // Rows stay odd or even, and with them who is whose neighbour.
        BorderOffset = border + (border & 1);
        MapSizeRows = (record.mapSize?.rows ?? 0) + 2 * BorderOffset;
        MapSizeColumns = (record.mapSize?.columns ?? 0) + 2 * BorderOffset;
        if (border < 0 || MapSizeRows <= 0 || MapSizeColumns <= 0 || (long)MapSizeRows * MapSizeColumns > MostFields)
            throw new InvalidDataException($"no sea of {MapSizeRows} × {MapSizeColumns} fields");
        TutorialField = At(record.tutorialX, record.tutorialY);
        MapFields = record.mapFields.ConvertAll(field => new FishingTripMapFieldContentModel(field, BorderOffset));
        UnlockPrices = record.unlockPrices.ConvertAll(price => new SinglePriceContentModel(price));
        MapSeed = int.Parse(record.mapSeed ?? "", CultureInfo.InvariantCulture);
        MapDecorationPercentage = record.mapDecorationPercentage;
        MapDecoratedFieldsPercentage = record.mapDecoratedFieldsPercentage;
        PlayerSpeedPerField = record.playerSpeedPerField;
        (MinFieldsHeight, MaxFieldsHeight) = (record.minFieldsHeight, record.maxFieldsHeight);
        PlayerIcon = AssetBundleEntryModel.Create(record.playerIcon);
        Background = AssetBundleEntryModel.Create(record.background);
        Sky = AssetBundleEntryModel.Create(record.sky);
        Fields = Entries(record.fields);
        Decorations = Entries(record.decorations);
        DecoratedFields = Entries(record.decoratedFields);
        if (record.ambient is { clip: { } clip } air)
            Ambient = new(
                new()
                {
                    clip = new() { bundleName = clip.bundleName, assetName = clip.assetName },
                    pitch = air.pitch,
                    volume = air.volume,
                }
            );
    }

    public int BorderOffset { get; }
    public int MapSizeRows { get; }
    public int MapSizeColumns { get; }

    /// <summary>Where the first finger points.</summary>
    public FieldPosition TutorialField { get; }

    /// <summary>All fields on which a boat can sail, sooner or later.</summary>
    public IReadOnlyList<FishingTripMapFieldContentModel> MapFields { get; }

    /// <summary>What it costs to begin tasks.</summary>
    public IReadOnlyList<SinglePriceContentModel> UnlockPrices { get; }

    /// <summary>All scenery follows from it.</summary>
    public int MapSeed { get; private set; }

    /// <summary>How much of the scenery has something on it, from 0 to 100.</summary>
    public float MapDecorationPercentage { get; private set; }

    /// <summary>How much of it is one of the <see cref="DecoratedFields"/>.</summary>
    public float MapDecoratedFieldsPercentage { get; private set; }
    public AssetBundleEntryModel? PlayerIcon { get; }
    public AssetBundleEntryModel? Background { get; }
    public AssetBundleEntryModel? Sky { get; }
    public IReadOnlyList<AssetBundleEntryModel> Fields { get; }
    public IReadOnlyList<AssetBundleEntryModel> Decorations { get; }
    public IReadOnlyList<AssetBundleEntryModel> DecoratedFields { get; }
    public SoundContentModel? Ambient { get; }
    public float MinFieldsHeight { get; }
    public float MaxFieldsHeight { get; }

    /// <summary>Seconds.</summary>
    public float PlayerSpeedPerField { get; }

    public bool HasDecorations => MapDecorationPercentage != 0 && Decorations.Count > 0;
    public bool HasDecoratedFields => MapDecoratedFieldsPercentage != 0 && DecoratedFields.Count > 0;

    public FieldPosition At(int serverX, int serverY) =>
        new(serverX + BorderOffset, serverY + BorderOffset, BorderOffset);

    public void DebugSetMapSeed(int value) => MapSeed = value;

    public void DebugSetMapDecorationPercentage(int value) => MapDecorationPercentage = value;

    public void DebugSetMapDecoratedFieldsPercentage(int value) => MapDecoratedFieldsPercentage = value;

    static List<AssetBundleEntryModel> Entries(List<AssetBundle> all) =>
        all.ConvertAll(each => AssetBundleEntryModel.Create(each)!);
}

/// <summary>A field on which a boat can sail, and what waits there.</summary>
public sealed class FishingTripMapFieldContentModel(MapFieldDynamicModel record, int borderOffset)
{
    public FieldPosition Position { get; } = new(record.x + borderOffset, record.y + borderOffset, borderOffset);
    public string TargetId { get; } = record.targetId ?? "";
    public string RewardId { get; } = record.rewardId ?? "";

    /// <summary>The price that begins the task; empty for none.</summary>
    public string UnlockId { get; } = record.unlockId ?? "";

    /// <summary>What the task is worth.</summary>
    public int Points => record.pointsPerCompletion;
}
