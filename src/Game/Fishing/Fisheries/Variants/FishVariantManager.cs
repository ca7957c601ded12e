using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public FishVariantManager FishVariantManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Fishing.Fisheries
{
    /// <summary>Fish in colours of their own, which a bait can bring: knows which of them the player has caught.</summary>
    public sealed class FishVariantManager : AbstractRequestGameManager
    {
        // Red, green, blue and alpha, each from the same four and the light.
        // csharpier-ignore
        static readonly float[] gold =
        [
            .62f, .62f, .12f, 0, .05f,
            .24f, .74f, .08f, 0, 0,
            .04f, .1f, .3f, 0, 0,
            0, 0, 0, 1, 0,
        ];

        // Over that, and only where a fish is more blue than green: there it would get grey.
        // csharpier-ignore
        static readonly float[] goldOnBlue =
        [
            .1f, .35f, .85f, 0, .02f,
            .07f, .26f, .6f, 0, 0,
            .02f, .05f, .1f, 0, 0,
            0, -2.5f, 2.5f, 0, 0,
        ];

        // csharpier-ignore
        static readonly float[] moonlight =
        [
            .38f, .46f, .1f, 0, .02f,
            .32f, .6f, .1f, 0, .06f,
            .3f, .6f, .24f, 0, .16f,
            0, 0, 0, 1, 0,
        ];

        readonly Dictionary<string, CaughtColoursModel> colours = [];

        /// <summary>Waters whose fish have been asked for.</summary>
        readonly HashSet<string> asked = [];

        public FishVariantManager()
        {
            // A dark fish would only get brown.
            AssetFiles.Dye("gold", [gold, goldOnBlue], light: .55f);
            AssetFiles.Dye("moonlight", [moonlight]);
        }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.MainScreenWindowManager.AddTip(TipOfGold);
        }

        /// <summary>An aim for who knows all the fish of a water: the same ones in gold.</summary>
        Tip? TipOfGold()
        {
            if (Game.FisheryManager.CurrentFisheryModel is not { } water)
                return null;
            var lures = water.PlayerLures.Where(lure => lure.IsActive && HasVariants(lure)).ToList();
            if (lures.Count == 0)
                return null;
            if (asked.Add(water.Id))
                lures.ForEach(lure => ColoursOf(lure.Fish!));
            var missing = lures.FindAll(lure => !IsKnown(lure.Fish!, ColourOf(lure).Id));
            return missing.Count > 0
                ? new(
                    Pull.Someday,
                    "fish",
                    Phrasel.GetPhrasel("variants.aim"),
                    "",
                    () => MainThread.Forget(ShowVariantsForFish(missing[0]))
                )
                {
                    Picture = ColourOf(missing[0]).Icon?.ToDefaultEntry(),
                    Goal = new(lures.Count - missing.Count, lures.Count),
                }
                : null;

            static FishVariantContentModel ColourOf(LureModel lure) =>
                lure.Fish!.Variants.Values.First(each => each.Enabled);
        }

        /// <summary>There is something to see, for who has come so far.</summary>
        public bool HasVariants(LureModel? lure) => HasVariants(lure?.Fish);

        public bool HasVariants(FishContentModel? fish) =>
            LiveContent.FishVariantSettings.Enabled
            && !LockFeature.GetLockModel(LockFeatureType.PRO_BAITS).Locked
            && fish?.Variants.Values.Any(each => each.Enabled) == true;

        /// <summary>Without asking anew.</summary>
        public bool IsKnown(FishContentModel fish, string variantId) =>
            colours.GetValueOrDefault(fish.Id)?.Has(variantId) == true;

        /// <summary>What is known of it at once; the server is asked whether there is more.</summary>
        public CaughtColoursModel ColoursOf(FishContentModel fish)
        {
            if (!colours.TryGetValue(fish.Id, out var model))
                colours[fish.Id] = model = new();
            MainThread.Forget(Ask());
            return model;

            async Task Ask()
            {
                var reply = await AskUntilAnswered<GetCaughtVariantsReply>(
                    new GetCaughtVariantsRequest { fishId = fish.Id }
                );
                model.Update(reply.variants.ToDictionarySafe(each => each.fishVariantId, each => each.caughtCount));
            }
        }

        /// <summary>The lure of a fish that this bait can turn golden: one for the water where the player is, if he has it.</summary>
        public LureModel? FishFor(BaitModel bait) =>
            Game
                .PlayerManager.Player.Backpack.Lures.Where(lure =>
                    lure.IsActive
                    && lure.IsUncovered
                    && bait.LevelContent.ChancesForVariant1 > 0
                    && BaitsModel.DoesBaitMatchToLure(bait, lure)
                    && lure.Fish!.Variants.Values.Any(each => each.Enabled)
                )
                .OrderByDescending(lure => lure.IsAvailable)
                .ThenByDescending(lure => lure.Fishery?.Id == Game.FisheryManager.CurrentFisheryModel?.Id)
                .ThenByDescending(lure => lure.Level)
                .FirstOrDefault();

        /// <param name="variantId">The one that is chosen first; none for the first of all.</param>
        public async Task ShowVariantsForFish(LureModel lureModel, string? variantId = null)
        {
            var caught = await GetCaughtVariants(lureModel.Fish!.Id);
            if (caught.Count > 0)
                Game.GameStateMachine.ChangeState<FishVariantsState, FishVariantsModel>(
                    new(lureModel, caught, variantId),
                    ChangeStateFlag.Add
                );
        }

        public Task ShowVariantsForFish(string fishId, string? variantId = null) =>
            ShowVariantsForFish(LureOf(fishId), variantId);

        /// <summary>All that a fish can have, those that were never caught too.</summary>
        public async Task<List<CaughtFishVariantModel>> GetCaughtVariants(
            string fishId,
            CancellationToken token = default
        )
        {
            var reply = await SendRequest<GetCaughtVariantsReply>(
                new GetCaughtVariantsRequest { fishId = fishId },
                token
            );
            var lure = LureOf(fishId);
            return
            [
                .. lure.Fish!.Variants.Values.Where(each => each.Enabled)
                    .Select(each => GetCaughtVariant(reply, lure, each)),
            ];
        }

        CaughtFishVariantModel GetCaughtVariant(
            GetCaughtVariantsReply reply,
            LureModel lure,
            FishVariantContentModel fishVariant
        ) =>
            new(
                lure,
                fishVariant,
                reply.variants.Find(each => each.fishVariantId == fishVariant.Id)?.caughtCount ?? 0,
                GetRecommendedBaitForVariant(lure.Rarity.ToRarityEnum(), fishVariant.Id)
            );

        public BaitModel? GetRecommendedBaitForVariant(RarityEnum baitRarity, string fishVariantId) =>
            LiveContent.FishVariantSettings.VariantToRecommendedBaitLevel.TryGetValue(fishVariantId, out int level)
                ? Game.BaitManager.Model.Baits.Values.FirstOrDefault(bait =>
                    bait.Level == level && bait.IsRarityType(baitRarity)
                )
                : null;

        LureModel LureOf(string fishId) =>
            Game.PlayerManager.Player.Backpack.GetLure(LiveContent.GetFish(fishId)!.Lure!.Id);
    }

    /// <summary>A fish in one of its colours, and how often the player has caught it so.</summary>
    public sealed class CaughtFishVariantModel(
        LureModel lure,
        FishVariantContentModel variant,
        int caughtAmount,
        BaitModel? recommendedBait
    ) : UpdatableModel
    {
        public LureModel Lure => lure;
        public FishVariantContentModel Variant => variant;
        public int CaughtAmount => caughtAmount;
        public BaitModel? RecommendedBait => recommendedBait;
    }

    /// <summary>What the window of the variants is opened with.</summary>
    public sealed class FishVariantsModel(
        LureModel lureModel,
        List<CaughtFishVariantModel> caughtFishVariants,
        string? variantId
    ) : UpdatableModel
    {
        public LureModel LureModel => lureModel;
        public RarityEnum BaitRarity => lureModel.Fish!.Rarity.ToRarityEnum();
        public List<CaughtFishVariantModel> CaughtFishVariants => caughtFishVariants;
        public CaughtFishVariantModel? SelectedFishVariantOnEntry { get; } =
            caughtFishVariants.Find(each => each.Variant.Id == variantId);
        public bool HasSelectedFishVariantOnEntry => SelectedFishVariantOnEntry is not null;

        /// <summary>Under whose luck they bite more often now; empty for none.</summary>
        public string AppliedHappyHourId { get; set; } = "";
    }
}
