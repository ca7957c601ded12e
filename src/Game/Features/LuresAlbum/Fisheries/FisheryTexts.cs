using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>What is said about fisheries.</summary>
static class FisheryTexts
{
    extension(FisheryModel fishery)
    {
        /// <summary>What a player has to do before he can fish there.</summary>
        public string WhenItOpens() =>
            Phrasel
                .GetPhrasel(
                    fishery.MinimalNumberFishCaught > 0 ? "additional_fishery_req_fishery_unlock_description"
                    : fishery.Type == FisheryType.SEASONAL ? "seasons_locked_fishery_card"
                    : "basicCardDescriptionLocked"
                )
                .Replace("{value}", $"{fishery.MinimalNumberFishCaught}")
                .Replace("{level}", $"{fishery.MinimalLevel}");
    }
}
