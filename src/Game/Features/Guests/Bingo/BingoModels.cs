using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Guests;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Guests
{
    public sealed class BingoSettingsContentModel(BingoSettingsProto? proto)
    {
        public bool Enabled { get; } = proto?.enabled ?? false;

        /// <summary>On its plank.</summary>
        public AssetBundleEntryModel? MainscreenIcon { get; } =
            proto?.mainscreenIcon is { } icon ? AssetBundleEntryModel.Create(icon) : null;

        /// <summary>What a draw takes stands above.</summary>
        public bool ShowCurrencyState { get; } = proto?.showCurrencyState ?? true;
    }

    /// <summary>What the design calls a bingo.</summary>
    public sealed class BingoContentModel(BingoProto proto)
    {
        public string Id => proto.id;
        public string PhraselId { get; } = proto.phrasels?.bingoNameId ?? "";
    }

    /// <summary>What the design knows of a card: how likely each field is.</summary>
    public sealed class BingoCardContentModel(BingoCardProto proto)
    {
        /// <summary>What the next draw may bring.</summary>
        public OddsModel Odds(string titleKey, IReadOnlySet<string> marked)
        {
            var open = proto.fields.FindAll(field => !marked.Contains(field.id));
            return OddsModel.Of(
                titleKey,
                open.Select(field => LiveContent.GetReward(field.reward))
                    .Zip(Rules.Guests.Odds.Shares([.. open.Select(f => Rules.Guests.Odds.Weight(f, marked.Count))]))
            );
        }
    }

    public enum BingoDrawType
    {
        Single = 1,
        Multi = 2,
    }

    public enum BingoCardFieldType
    {
        Reward = 1,
        RowReward = 2,
        ColumnReward = 3,
        DiagonalAscendingReward = 4,
        DiagonalDescendingReward = 5,
    }

    /// <summary>A field of a card, or the reward at the end of a line.</summary>
    public sealed class BingoCardFieldModel(BingoCardField record, BingoCardFieldType type, int row, int column)
        : UpdatableModel
    {
        /// <summary>It is marked, or its line is full.</summary>
        public bool RewardGiven { get; private set; } = record.rewardGiven;
        public string FieldId => record.fieldId!;
        public RewardContentModel? Reward { get; } = LiveContent.GetReward(record.rewardId);
        public BingoCardFieldType FieldType => type;

        /// <summary>In the grid, with the rewards of the lines around the fields.</summary>
        public int RowPosition => row;
        public int ColumnPosition => column;

        public void Update(bool isGiven)
        {
            RewardGiven = isGiven;
            NotifyChanged();
        }
    }

    /// <summary>
    /// A card: its fields from the second row on, the rewards of the rows behind them, those of the columns below, and those
    /// of the diagonals in the corners where they end.
    /// </summary>
    public sealed class BingoCardModel : UpdatableModel
    {
        BingoCard told;

        public BingoCardModel(BingoCard record)
        {
            told = record;
            CardId = record.bingoCardId!;
            CardNumber = record.number;
            MainReward = LiveContent.GetReward(record.mainRewardId);
            Content = LiveContent.GetBingoCard(CardId);
            int size = (int)Math.Sqrt(record.matrixFields.Count);
            MatrixFields =
            [
                .. record.matrixFields.Select(
                    (field, i) => new BingoCardFieldModel(field, BingoCardFieldType.Reward, 1 + i / size, i % size)
                ),
            ];
            AllFields =
            [
                .. MatrixFields,
                .. record.rowRewardFields.Select(
                    (field, i) => new BingoCardFieldModel(field, BingoCardFieldType.RowReward, 1 + i, size)
                ),
                .. record.columnRewardFields.Select(
                    (field, i) => new BingoCardFieldModel(field, BingoCardFieldType.ColumnReward, 1 + size, i)
                ),
                .. Diagonal(record.ascendingDiagonalRewardField, BingoCardFieldType.DiagonalAscendingReward, 0),
                .. Diagonal(
                    record.descendingDiagonalRewardField,
                    BingoCardFieldType.DiagonalDescendingReward,
                    1 + size
                ),
            ];
            LockMultiDraw(record);

            // Not every card has them.
            IEnumerable<BingoCardFieldModel> Diagonal(BingoCardField? field, BingoCardFieldType type, int row) =>
                field is null ? [] : [new(field, type, row, size)];
        }

        public string CardId { get; }
        public int CardNumber { get; }
        public RewardContentModel? MainReward { get; }

        /// <summary>None for a card whose fields are not drawn so.</summary>
        public SinglePriceContentModel? SingleDrawPrice => told.singleDrawPrice is { } price ? new(price) : null;

        /// <summary>For as many fields as it says.</summary>
        public SinglePriceContentModel? MultiDrawPrice => told.multiDrawPrice is { } price ? new(price) : null;
        public SinglePriceContentModel? JokerSingleDrawPrice =>
            told.jokerSingleDrawPrice is { } joker ? new(joker) : null;

        /// <summary>None where the server keeps it for itself.</summary>
        public BingoCardContentModel? Content { get; }

        /// <summary>Row by row.</summary>
        public IReadOnlyList<BingoCardFieldModel> MatrixFields { get; }
        public IReadOnlyList<BingoCardFieldModel> AllFields { get; }
        public bool IsMultiDrawUnlocked { get; private set; }
        public int Marked => MatrixFields.Count(each => each.RewardGiven);
        public OddsModel? Odds =>
            Content?.Odds(
                "bingo.odds",
                MatrixFields.Where(each => each.RewardGiven).Select(each => each.FieldId).ToHashSet()
            );

        /// <summary>The same card, as it stands now; its draws can have another price.</summary>
        public void Update(BingoCard record)
        {
            told = record;
            var given = record
                .matrixFields.Concat(record.rowRewardFields)
                .Concat(record.columnRewardFields)
                .Append(record.ascendingDiagonalRewardField)
                .Append(record.descendingDiagonalRewardField)
                .OfType<BingoCardField>()
                .ToDictionary(field => field.fieldId!, field => field.rewardGiven);
            foreach (var field in AllFields)
                field.Update(given[field.FieldId]);
            LockMultiDraw(record);
            NotifyChanged();
        }

        void LockMultiDraw(BingoCard record) =>
            IsMultiDrawUnlocked =
                !record.disableMultiSpinWhenNotEnoughFields || MatrixFields.Count - Marked >= MultiDrawPrice?.Redraws;

        /// <summary>What has to be marked for the reward of a line, up to that; of a field only itself.</summary>
        public IEnumerable<BingoCardFieldModel> FieldsOf(BingoCardFieldModel line) =>
            MatrixFields
                .Where(field =>
                    line.FieldType switch
                    {
                        BingoCardFieldType.RowReward => field.RowPosition == line.RowPosition,
                        BingoCardFieldType.ColumnReward => field.ColumnPosition == line.ColumnPosition,
                        BingoCardFieldType.DiagonalAscendingReward => field.RowPosition + field.ColumnPosition
                            == line.ColumnPosition,
                        BingoCardFieldType.DiagonalDescendingReward => field.RowPosition == field.ColumnPosition + 1,
                        _ => field == line,
                    }
                )
                .OrderBy(field => field.ColumnPosition);

        public BingoCardFieldModel GetField(string id) => AllFields.First(field => field.FieldId == id);
    }

    /// <summary>A bingo that is there, and the card that the player fills.</summary>
    public sealed class BingoModel(Bingo record) : UpdatableModel
    {
        public string Id => record.id!;
        public ulong InstanceId => record.instanceId;
        public int MaxCardNumber => record.maxCardNumber;
        public string NamePhraselId => record.phrasels?.bingoNameId ?? "";

        /// <summary>Explains it at length; empty where nobody has to.</summary>
        public string TooltipPhraselId => record.phrasels?.tooltipId ?? "";
        public AssetBundleEntryModel Icon { get; } =
            AssetBundleEntryModel.Create(record.assets?.icon) ?? AssetBundleEntryModel.Create();

        /// <summary>The water behind it; none for that of the player.</summary>
        public AssetBundleEntryModel? Background { get; } = AssetBundleEntryModel.Create(record.assets?.background);
        public TimeModel End { get; } = TimeModel.FromSecondsFromNow(record.timeToRefresh);
        public BingoCardModel CurrentCardModel { get; private set; } = new(record.currentCard!);

        public void Update(Bingo told)
        {
            End.Update(told.timeToRefresh);
            if (told.currentCard!.bingoCardId == CurrentCardModel.CardId)
                CurrentCardModel.Update(told.currentCard);
            else
                CurrentCardModel = new(told.currentCard);
            NotifyChanged();
        }
    }

    /// <summary>The bingos that are there now.</summary>
    public sealed class BingoModelList : UpdatableModel
    {
        public List<BingoModel> AvailableModels { get; private set; } = [];
        public bool HasActiveBingo => AvailableModels.Count > 0;

        public void Update(BingoListNotification list)
        {
            var known = AvailableModels.ToDictionary(bingo => bingo.InstanceId);
            AvailableModels = list
                .bingoList.FindAll(record => record is { status: FeatureCommons.Status.ACTIVE, currentCard: not null })
                .ConvertAll(record =>
                {
                    if (!known.TryGetValue(record.instanceId, out var bingo))
                        return new BingoModel(record);
                    bingo.Update(record);
                    return bingo;
                });
            NotifyChanged();
        }
    }

    /// <summary>What a draw has brought.</summary>
    /// <param name="Lines">Those that are full now.</param>
    public sealed record BingoDraw(
        IReadOnlyList<BingoCardFieldModel> Fields,
        IReadOnlyList<BingoCardFieldModel> Lines,
        Rewards.ClaimableRewardModel? FieldsReward,
        Rewards.ClaimableRewardModel? LinesReward,
        Rewards.ClaimableRewardModel? MainReward
    );
}

namespace Tarnhook.Content
{
    // The bingos.
    public static partial class LiveContent
    {
        static readonly ContentRecord<BingoSettingsProto, BingoSettingsContentModel> bingoSettings = new(
            164,
            "bingoSettings",
            c => c.bingoSettings,
            r => new(r)
        );

        static readonly LazyContentTable<string, BingoProto, BingoContentModel> bingos = new(
            168,
            "bingoTable",
            c => c.BingoTable,
            r => r.id,
            r => new(r)
        );

        static readonly ContentTable<string, BingoCardProto, BingoCardContentModel> bingoCards = new(
            168,
            "bingoCards",
            c => c.bingoCardTable,
            r => r.id,
            r => new(r)
        );

        public static BingoSettingsContentModel BingoSettings => bingoSettings.Value;

        public static BingoContentModel? GetBingo(string? id) => bingos.Get(id, canBeNull: true);

        public static BingoCardContentModel? GetBingoCard(string? id) => bingoCards.Get(id, canBeNull: true);
    }
}
