using System.Text.Json.Serialization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.State;
using static Tarnhook.Protocol.AssetsChangeThresholdConditionProto;

namespace Tarnhook.Server.Fisheries;

/// <summary>A design may give a water, a fish or a lure another look once the player has come so far.</summary>
public sealed class OtherLooks : PlayerPart
{
    /// <summary>What each rule of the design has given him; empty for nothing yet.</summary>
    public List<string> Worn { get; set; } = [];

    List<AssetsChangeProto> Rules => World.Content.Root.assetsChangeTable;

    IEnumerable<string> Earned => Rules.Select(rule => rule.enabled ? LookOf(rule) : "");

    string LookOf(AssetsChangeProto rule) =>
        rule.thresholds.FindLast(each => ValueOf(each) is { } value && IsReached(rule, value)) is not { } reached
            ? ""
            : rule.assetsType switch
            {
                AssetsChangeProto.AssetsTypeProto.FISH => reached.fishAssetsId,
                AssetsChangeProto.AssetsTypeProto.LURE => reached.lureAssetsId,
                _ => reached.fisheryAssetsId,
            };

    static string? ValueOf(AssetsChangeThresholdProto threshold) => threshold.conditionValue.FirstOrDefault()?.value;

    bool IsReached(AssetsChangeProto rule, string value) =>
        rule.conditionId?.type switch
        {
            AssetsChangeThresholdCondition.DATE_TIME => SecondsTo(value) == 0,
            AssetsChangeThresholdCondition.LURE_LEVEL => int.TryParse(value, out int level)
                && Player.LureBox.Find(LureOf(rule))?.Level >= level,
            AssetsChangeThresholdCondition.EVENT_THRESHOLD => false,
            _ => int.TryParse(value, out int amount) && Player.Wallet[rule.eventCurrencyId] >= amount,
        };

    /// <summary>A fish goes by its own one, where no other is named.</summary>
    string? LureOf(AssetsChangeProto rule) =>
        rule.lureIdSpecified || World.Content.Fish.Find(rule.fishId) is not { } fish
            ? rule.lureId
            : World.Content.LureOf(fish).id;

    int SecondsTo(string date) => new DateProto { date = date }.SecondsFrom(World.Now);

    [JsonIgnore]
    public override DateTimeOffset? Due =>
        Rules.Count == 0 ? null
        : !Earned.SequenceEqual(Worn) ? World.Now
        : Rules
            .Where(rule => rule is { enabled: true, conditionId.type: AssetsChangeThresholdCondition.DATE_TIME })
            .SelectMany(rule => rule.thresholds.Select(ValueOf).OfType<string>().Select(SecondsTo))
            .Where(seconds => seconds > 0)
            .Min(seconds => (DateTimeOffset?)World.Now.AddSeconds(seconds));

    public override void Beat() => Worn = [.. Earned];

    public override void Greet()
    {
        var waters = new ChangeFisheryAssetsNotification();
        var fish = new ChangeFishAssetsNotification();
        var lures = new ChangeLureAssetsNotification();
        // Of two rules for one thing that counts which gives it something.
        foreach (var (rule, look) in Rules.Zip(Worn).OrderBy(each => each.Second.Length > 0))
            switch (rule.assetsType)
            {
                case AssetsChangeProto.AssetsTypeProto.FISH:
                    fish.fishAssetsChanges.Add(new() { fishId = rule.fishId, fishAssetsId = look });
                    break;
                case AssetsChangeProto.AssetsTypeProto.LURE:
                    lures.lureAssetsChanges.Add(new() { lureId = rule.lureId, lureAssetsId = look });
                    break;
                default:
                    waters.fisheryAssetsChanges.Add(new() { fisheryId = rule.fisheryId, fisheryAssetsId = look });
                    break;
            }
        if (waters.fisheryAssetsChanges.Count > 0)
            Player.Send(waters);
        if (fish.fishAssetsChanges.Count > 0)
            Player.Send(fish);
        if (lures.lureAssetsChanges.Count > 0)
            Player.Send(lures);
    }
}

sealed class LooksForEvents : NotDone
{
    public override IEnumerable<string> In(GameModelProto design)
    {
        if (
            design.assetsChangeTable.Exists(rule =>
                rule is { enabled: true, conditionId.type: AssetsChangeThresholdCondition.EVENT_THRESHOLD }
            )
        )
            yield return "a step of an event gives nothing another look (assetsChangeTable)";
    }
}
