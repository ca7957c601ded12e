using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Protocol;

namespace Tarnhook.Features.MainScreen
{
    /// <summary>What the design says of shortcuts: a text for each kind, and where the goals of events lead.</summary>
    /// <remarks>Of two entries for the same thing the first counts.</remarks>
    public sealed class ShortcutSettingsContentModel(ShortcutSettingsProto? proto)
    {
        readonly ILookup<ShortcutType, string> descriptions = (proto?.descriptions ?? []).ToLookup(
            each => each.type.Named<ShortcutType>(),
            each => each.descriptionId
        );
        readonly ILookup<EventGoalType, ShortEventShortcutContentModel> shortcutForEventGoals = (
            proto?.eventGoalShortcuts ?? []
        )
            .Select(each => new ShortEventShortcutContentModel(each))
            .ToLookup(each => each.Type);
        readonly ILookup<ClanEventGoalType, ShortcutContentModel> shortcutForClanEventGoals = (
            proto?.clanEventGoalShortcuts ?? []
        ).ToLookup(each => (ClanEventGoalType)each.goalType, each => new ShortcutContentModel(each.shortcut));
        readonly ShortcutContentModel empty = ShortcutContentModel.Empty();

        /// <summary>The key of a text, or none.</summary>
        public string? GetDescriptionId(ShortcutType type) => descriptions[type].FirstOrDefault();

        /// <summary>The first that fits the goal; one that leads nowhere when none does. Copy it before you add to it.</summary>
        public ShortcutContentModel GetShortcutForEventGoal(ShortEventGoalContentModel goal) =>
            shortcutForEventGoals[goal.TargetType].FirstOrDefault(each => each.Accept(goal))?.Shortcut ?? empty;

        public ShortcutContentModel? GetShortcutForClanEventGoal(ClanEventGoalType type) =>
            shortcutForClanEventGoals[type].FirstOrDefault();
    }

    /// <summary>Where goals of one kind lead, as long as they ask for certain things.</summary>
    public sealed class ShortEventShortcutContentModel(EventGoalTypeShortcutProto proto)
    {
        public EventGoalType Type { get; } = proto.goalType.Named<EventGoalType>();
        public ShortcutContentModel Shortcut { get; } = new(proto.shortcut);

        public bool Accept(ShortEventGoalContentModel goal) =>
            goal.TargetType == Type
            && proto.conditions.TrueForAll(each => goal.GetIdFromCondition(each.conditionType) == each.condition);
    }
}

namespace Tarnhook.Content
{
    // Where buttons lead.
    public static partial class LiveContent
    {
        static readonly ContentRecord<ShortcutSettingsProto, ShortcutSettingsContentModel> shortcutSettings = new(
            179,
            "shortcutSettings",
            c => c.shortcutSettings,
            r => new(r)
        );

        public static ShortcutSettingsContentModel ShortcutSettings => shortcutSettings.Value;
    }
}
