using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>The name of a fish that got away, and how large it was at least. What the player has never seen has none.</summary>
public sealed class NoBuffsMinigameFishElement : BaseElement<NoBuffsMinigameFishElement.DataModel>
{
    /// <param name="Size">In stars.</param>
    public sealed record DataModel(MinigameFishModel FishModel, int Size) : IModel
    {
        public bool WasSeen => FishModel.SonarModel.WasActive;
        public bool IsKnown =>
            WasSeen
            || FishModel.Fish is { } fish
                && (fish.IsBoss || FishModel.SonarModel.Minigame.Fishery.CaughtFish.Contains(fish.Id));
    }

    public required Label nameText;

    /// <summary>A boss has no size; of what the sonar has shown one knows what it was worth.</summary>
    public required Label infoText;
    public required StarRow stars;

    protected override void OnModelChanged(DataModel? oldModel, DataModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var (lost, size) = newModel;
        var fish = lost.Fish!;
        nameText.Text = newModel.IsKnown ? fish.GetName(lost.FishVariantId) : "?";
        infoText.Text =
            newModel.WasSeen && !fish.IsBoss
                ? Phrasel.GetPhrasel("sonar.points", lost.SonarModel.MinPoints, lost.SonarModel.MaxPoints)
                : Phrasel.GetPhrasel(
                    fish.IsBoss ? "minigame_outcome_boss_info"
                    : size > 0 ? "minigame_outcome_fish_stars_info"
                    : "minigame_outcome_no_stars_info"
                );
        stars.Lit = size;
        stars.Node.Active = size > 0 && !fish.IsBoss;
    }

    /// <summary>The only one has room.</summary>
    public static readonly Template<NoBuffsMinigameFishElement> Row = new(
        "fight/lost-fish",
        ui =>
        {
            ui.Place(Centre(880, 150));
            return new()
            {
                nameText = ui.Text(Top(84), Skin.Text.Title.Sized(66).Edged().ToLeft),
                infoText = ui.Text(Bottom(52).Inset(580, 0, 0, 0), Skin.Text.Value.Sized(33).Edged().ToLeft),
                stars = ui.StarsOfFish(Spot(0, 0, 560, 52), 560, 52),
            };
        }
    );

    public static readonly Template<NoBuffsMinigameFishElement> Cell = new(
        "fight/lost-fish-of-several",
        ui =>
        {
            ui.Place(Centre(430, 78));
            return new()
            {
                nameText = ui.Text(Top(42).Inset(0, 0, 4, 0), Skin.Text.Value.Sized(34).Edged().ToLeft),
                infoText = ui.Text(Bottom(34).Inset(206, 0, 0, 0), Skin.Text.Small.Sized(24).Edged().ToLeft),
                stars = ui.StarsOfFish(Spot(0, 0, 196, 34), 196, 19),
            };
        }
    );
}
