using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>A fish that got away: how large it was at least. What the player has never seen he does not see now.</summary>
public sealed class NoBuffsMinigameFishElement : BaseElement<NoBuffsMinigameFishElement.DataModel>
{
    /// <param name="Size">In stars.</param>
    public sealed record DataModel(MinigameFishModel FishModel, int Size) : IModel;

    static readonly PaintEffect unseen = PaintEffect.Silhouette(Colour.Hex("#5C9DAE"));

    public required LoadableImage icon;
    public required Label nameText;

    /// <summary>A boss has no size.</summary>
    public required PhraselText infoText;
    public required StarRow stars;

    protected override void OnModelChanged(DataModel? oldModel, DataModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var (lost, size) = newModel;
        var fish = lost.Fish!;
        var isKnown =
            lost.SonarModel.WasActive || lost.SonarModel.Minigame.Fishery.CaughtFish.Contains(fish.Id) || fish.IsBoss;
        icon.Setup(fish.LargeIcon?.ToDefaultEntry());
        icon.Node.Get<Picture>()!.Effect = isKnown ? null : unseen;
        nameText.Text = isKnown ? fish.NameText : "?";
        infoText.Setup(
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
            ui.Place(Centre(800, 136));
            return new()
            {
                icon = ui.Image(Left(180).High(136)),
                nameText = ui.Text(Top(64).Inset(206, 4, 10, 0), Skin.Text.Title.Sized(50).ToLeft),
                infoText = ui.Phrase(Top(40).Inset(206, 80, 400, 0), Skin.Text.Label.ToLeft),
                stars = ui.Stars(Spot(1, 1, 390, 40).Inset(0, 80, 0, 0), 38, 0, 10),
            };
        }
    );

    public static readonly Template<NoBuffsMinigameFishElement> Cell = new(
        "fight/lost-fish-of-several",
        ui =>
        {
            ui.Place(Centre(392, 66));
            return new()
            {
                icon = ui.Image(Left(84).High(62)),
                nameText = ui.Text(Top(34).Inset(96, 0, 4, 0), Skin.Text.Value.Sized(28).ToLeft),
                infoText = ui.Phrase(Bottom(28).Inset(96, 0, 190, 0), Skin.Text.Small.Sized(20).ToLeft),
                stars = ui.Stars(Spot(1, 0, 184, 22), 18, 0, 10),
            };
        }
    );
}
