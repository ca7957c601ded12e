using Tarnhook.Content;
using Tarnhook.Features.BossHunt;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

// Who somebody is, for everybody who shows players.
public partial class PlayerManager
{
    /// <summary>Shows the card of a player. One at a time: whoever is pressed on a card is not opened above it.</summary>
    public void OpenPlayerCard(PlayerProfileModel profile)
    {
        if (profile.Id.Length == 0)
            Log.Error("Trying to open player card with null id", TAG);
        if (Game.GameStateMachine.CurrentState is PlayerCardWindowState)
            Log.Warning("Trying to open player card with one already opened", TAG);
        else
            MainThread.Forget(OpenCard(profile));
    }

    async Task OpenCard(PlayerProfileModel profile)
    {
        var card = await Game.VanityItemManager.GetPlayerCard(profile);
        if (card is null)
            Game.ToastManager.ShowTextToast("card.unknown");
        else if (Game.GameStateMachine.CurrentState is not PlayerCardWindowState)
            Game.GameStateMachine.ChangeState<PlayerCardWindowState, PlayerCardModel>(card);
    }

    /// <summary>Opens the player's own profile. Where it lies below already, it is gone back to.</summary>
    public ProfileWindowState OpenMyProfile(
        ProfileTabs tab = ProfileTabs.Profile,
        ChangeStateFlag flag = ChangeStateFlag.Add
    )
    {
        if (
            flag == ChangeStateFlag.Add
            && Game.GameStateMachine.GoBackTo<ProfileWindowState>(static each => each.IsOwn) is { } open
        )
        {
            open.GoTo(tab);
            return open;
        }
        return Game.GameStateMachine.ChangeState<ProfileWindowState, ProfileModel>(
            new(
                Player.Profile,
                Game.FisheryManager.AllFisheries.Where(fishery =>
                        fishery.FisheryLock is not ({ HasDateLock: true } or { HasChinaLock: true })
                    )
                    .OrderByDescending(fishery => fishery.Season is { IsActive: true })
                    .ThenBy(fishery => fishery.Order)
                    .ThenBy(fishery => fishery.MinimalLevel),
                Game.BossCollectionManager.BossCollectionProfileModel,
                tab
            ),
            flag
        );
    }

    /// <summary>Asks for everything that may be known of another player, and shows it.</summary>
    /// <param name="popAndAddState">In place of the window that is open.</param>
    public void OpenPlayerProfile(string playerId, bool popAndAddState = false)
    {
        if (playerId == PlayerId)
            OpenMyProfile(flag: popAndAddState ? ChangeStateFlag.Replace : ChangeStateFlag.Add);
        else
            MainThread.Forget(OpenProfile(playerId, popAndAddState));
    }

    /// <summary>Everything that may be known of another player; none when nobody knows him, which the player reads.</summary>
    public async Task<PlayerModel?> GetProfile(string playerId) => (await AskForProfile(playerId))?.Player;

    async Task<(PlayerModel Player, PlayerInfo Info)?> AskForProfile(string playerId)
    {
        var reply = await SendRequest<PlayerProfileReply>(new PlayerProfileRequest { id = playerId });
        if (reply is not { result: true, profile: { } info })
        {
            Game.ToastManager.ShowTextToast("card.unknown");
            return null;
        }
        // His own models: nothing that is shown of him touches those of the player.
        var other = new PlayerModel();
        other.Setup();
        other.Update(info);
        return (other, info);
    }

    async Task OpenProfile(string playerId, bool popAndAddState)
    {
        if (await AskForProfile(playerId) is not var (other, info))
            return;
        Game.GameStateMachine.ChangeState<ProfileWindowState, ProfileModel>(
            new(
                other.Profile,
                FisheriesOf(other, info),
                info.bossCollectionsInfo is null ? null : BossCollectionManager.CreateProfileForPlayer(info),
                ProfileTabs.Profile
            ),
            popAndAddState ? ChangeStateFlag.Replace : ChangeStateFlag.Add
        );
    }

    static IEnumerable<FisheryModel> FisheriesOf(PlayerModel other, PlayerInfo info)
    {
        List<FisheryModel> fisheries = [];
        foreach (var known in info.fisheries)
        {
            if (LiveContent.GetFishery(known.fisheryId, true) is not { } content)
                continue;
            var fishery = new FisheryModel(content, other.Backpack.TryGetExtendedGear(content.ExtendedGear?.Id), other);
            fishery.ExtendedGearModel?.UpdateFishery(fishery);
            if (info.extendedGears is null && known.extendedGearInfo is { } gear)
                fishery.ExtendedGearModel?.Update(gear);
            fishery.Update(known, other.Backpack);
            if (
                info.starMeterFisheryInfos.Find(each => each.fisheryId == content.Id) is { } stars
                && content.StarMeter is { } meter
            )
                new StarMeterModel(meter, fishery).Update(stars);
            fisheries.Add(fishery);
        }
        return fisheries
            .OrderByDescending(fishery => fishery.Type)
            .ThenByDescending(fishery => fishery.IsUnlocked)
            .ThenBy(fishery => fishery.Index);
    }
}
