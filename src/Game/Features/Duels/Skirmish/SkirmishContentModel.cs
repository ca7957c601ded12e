using Tarnhook.Assets;
using Tarnhook.Features.Duels;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels
{
    /// <summary>One kind of skirmish: how long, where, and when it can be given up.</summary>
    public sealed class SkirmishContentModel(SkirmishProto proto)
    {
        /// <summary>In seconds.</summary>
        public float Duration => proto.duration;

        /// <summary>None where it takes place wherever the player is.</summary>
        public FisheryContentModel? Fishery =>
            string.IsNullOrEmpty(proto.fisheryId) ? null : Content.LiveContent.GetFishery(proto.fisheryId);
        public int FishCount => proto.fishCount;
        public MinigameContentModel? Minigame =>
            string.IsNullOrEmpty(proto.minigameId) ? null : Content.LiveContent.GetMinigame(proto.minigameId);
        public bool SurrenderEnabled => proto.durationTillSurrenderSpecified;

        /// <summary>In seconds from the start.</summary>
        public int DurationTillSurrender => proto.durationTillSurrender;
    }

    /// <summary>A skirmish against a character of the design.</summary>
    public sealed class SkirmishEncounterContentModel(SkirmishEncounterProto proto)
    {
        public string Id => proto.id!;
        public string? BotId => proto.botId;
        public SkirmishContentModel Skirmish { get; } = new(proto.skirmish ?? new());
    }

    /// <summary>How such a character looks.</summary>
    public sealed class EncounterBotContentModel(EncounterBotProto proto)
    {
        public bool HasCustomVisuals => CustomVisuals is not null;
        public EncounterBotCustomVisualsContentModel? CustomVisuals { get; } =
            proto.botCustomVisuals is { } looks ? new(looks) : null;
    }

    /// <inheritdoc cref="EncounterBotContentModel"/>
    public sealed class EncounterBotCustomVisualsContentModel(EncounterBotCustomVisualsProto proto)
    {
        internal AssetBundleEntryProto CardRecord => proto.card ?? new();
        public string NameId => proto.name ?? "";
        public AssetBundleEntryModel Avatar { get; } = AssetBundleEntryModel.Create(proto.avatar);
        public AssetBundleEntryModel Card { get; } = AssetBundleEntryModel.Create(proto.card);
        public bool IsCardAnimated => proto.isCardAnimated;
        public AssetBundleEntryModel CardLabel { get; } = AssetBundleEntryModel.Create(proto.cardLabel);
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly LazyContentTable<
            string,
            SkirmishEncounterProto,
            SkirmishEncounterContentModel
        > skirmishEncounters = new(218, "skirmishEncounters", c => c.SkirmishEncounterTable, r => r.id, r => new(r));

        static readonly LazyContentTable<string, EncounterBotProto, EncounterBotContentModel> encounterBots = new(
            217,
            "encounterBots",
            c => c.EncounterBotTable,
            r => r.id,
            r => new(r)
        );

        public static SkirmishEncounterContentModel? GetSkirmishEncounterContentModel(
            string? id,
            bool canBeNull = false
        ) => skirmishEncounters.Get(id, canBeNull);

        public static EncounterBotContentModel? GetEncounterBotContentModel(string? id, bool canBeNull = false) =>
            encounterBots.Get(id, canBeNull);
    }
}
