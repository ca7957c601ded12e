/*
 * Keeps one SeasonModel per announced season and tells which one is on. A SeasonsInfoNotification
 * refreshes the seasons already held and adds those that LiveContent has a design for, handing
 * each new one to its fisheries; after that OnSeasonUpdated fires. Between messages UpdateManager
 * lets seasons that have run out change their state.
 */
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public SeasonsManager SeasonsManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Fishing.Fisheries
{
    /// <summary>The seasons that the server has announced, and the fisheries that belong to them.</summary>
    public sealed class SeasonsManager : AbstractGameManager
    {
        readonly OrderedDictionary<string, SeasonModel> allSeasons = [];

        public OrderedDelegate OnSeasonUpdated { get; } = new();

        /// <summary>Of several the one that ends first.</summary>
        public SeasonModel? CurrentSeason =>
            allSeasons.Values.Where(season => season.IsActive).MinBy(season => season.TimeToEnd);

        /// <summary>False when no season is on, or it has none.</summary>
        public bool TryGetLoadingScreen(out AssetBundleEntryModel? loadingScreen, out bool isAnimated)
        {
            // The animation flag is true only together with a loading screen, so nobody is told to
            // animate a missing one.
            var assets = CurrentSeason?.Content.Assets;
            (loadingScreen, isAnimated) = (
                assets?.LoadingScreen,
                assets is { LoadingScreen: not null, IsAnimated: true }
            );
            return loadingScreen is not null;
        }

        /// <summary>
        /// Goes through the seasons in the order they were added, active or not, and takes the
        /// first that lists the fishery.
        /// </summary>
        public SeasonModel? GetSeason(string fisheryId) =>
            allSeasons.Values.FirstOrDefault(season => season.Fisheries.Contains(fisheryId));

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<SeasonsInfoNotification>(OnSeasonsInfo);
        }

        public override void UpdateManager()
        {
            base.UpdateManager();
            for (var i = 0; i < allSeasons.Count; i++)
                allSeasons.GetAt(i).Value.UpdateState();
        }

        void OnSeasonsInfo(SeasonsInfoNotification message)
        {
            // A season that the message leaves out stays in the table with its last times.
            foreach (var info in message.seasons)
                if (allSeasons.TryGetValue(info.id ?? "", out var known))
                    known.UpdateInfo(info);
                else if (LiveContent.GetSeason(info.id) is { } content)
                    Add(new(content), info);
            OnSeasonUpdated.Invoke();
        }

        void Add(SeasonModel season, SeasonInfo info)
        {
            // The times go in first, so that a fishery that is given the season can already ask
            // whether it is active.
            season.UpdateInfo(info);
            allSeasons.Add(season.Id, season);
            foreach (var id in season.Fisheries)
                Game.FisheryManager.GetFishery(id)?.UpdateSeason(season);
        }
    }
}
