using Tarnhook.Assets;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;

namespace Tarnhook.Features.Events;

/// <summary>A water that is open for a time only. A press on its card leads there.</summary>
public sealed class SeasonEventModel : EventModel
{
    public SeasonEventModel(SeasonModel season, FisheryModel water)
    {
        (Season, Water, Id) = (season, water, season.Id);
        Follow();
    }

    public SeasonModel Season { get; }
    public FisheryModel Water { get; }
    public override string Title => Water.FisheryTranslatedNameWithoutNumber ?? "";
    public override string Description => Phrasel.GetPhrasel("events.season");
    public override AssetBundleEntryModel? Icon => AssetBundleEntryModel.Create("icons", "map");
    public override AssetBundleEntryModel? Thumbnail => Water.SmallIcon;
    public override AssetBundleEntryModel? Figure =>
        Water.ContentItem.Fish.MaxBy(fish => fish.Rarity)?.AssetModel ?? Icon;
    public override int ShowPriority => 0;

    /// <summary>Takes over the times that the server has told.</summary>
    public void Follow()
    {
        int start = (int)(Season.TimeToStart - Season.SecondsSinceUpdate);
        int end = (int)(Season.TimeToEnd - Season.SecondsSinceUpdate);
        Status.Update(
            start > 0 ? EventState.Approaching
                : end > 0 ? EventState.Active
                : EventState.Finished,
            Math.Max(0, start),
            Math.Max(0, end)
        );
        NotifyChanged();
    }
}

/// <summary>Seasons among the other events.</summary>
static class SeasonEvents
{
    public static EventSource Source(Game game)
    {
        Dictionary<string, SeasonEventModel> known = [];
        var changed = new OrderedDelegate();
        game.SeasonsManager.OnSeasonUpdated.Add(() =>
        {
            foreach (var water in game.FisheryManager.AllFisheries)
                if (water.Season is { } season)
                    if (known.TryGetValue(water.Id, out var model))
                        model.Follow();
                    else
                        known[water.Id] = new(season, water);
            changed.Invoke();
        });
        return new(() => known.Values, changed, () => Task.CompletedTask, model => Open(game, model));
    }

    static bool Open(Game game, EventModel model)
    {
        if (model is not SeasonEventModel season)
            return false;
        var window = game.GameStateMachine.CurrentState;
        if (season.Water.IsUnlocked)
            game.FisheryManager.ChangeFisheryAndDownloadAssets(
                season.Water.Id,
                () =>
                {
                    // Nobody is called back who has gone elsewhere on the way.
                    if (game.GameStateMachine.CurrentState == window)
                        game.GameStateMachine.BackToMainscreen();
                },
                () => game.ToastManager.ShowTextToast("events.notThere")
            );
        else
            game.ToastManager.ShowTextToast("events.notYet");
        return true;
    }
}
