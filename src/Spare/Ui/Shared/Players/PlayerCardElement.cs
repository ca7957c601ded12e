using Tarnhook.Features.Profile;
using Tarnhook.Features.Vanity;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A card for lists whose rows have no controllers: it takes a model and does the rest by itself.</summary>
public sealed class PlayerCardElement : BaseElement<PlayerCardModel>
{
    public required PlayerCardView view;

    PlayerCardController? controller;

    /// <summary><c>ui.Put(PlayerCardElement.Card, at).Setup(card)</c></summary>
    public static readonly Template<PlayerCardElement> Card = new(
        "profile/card-element",
        ui =>
        {
            ui.Place(Centre(940, 392));
            return new() { view = ui.Put(PlayerCardView.Card, Fill) };
        }
    );

    public void SetLevelActive(bool isActive) => view.playerView.SetLevelActive(isActive);

    /// <summary>From now on a press on the card opens nothing.</summary>
    public void BlockShowProfile() => (view.button.Interactable, view.playerView.avatar!.ignoreClick) = (false, true);

    protected override void OnModelChanged(PlayerCardModel? oldModel, PlayerCardModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (controller is null)
        {
            var context = new PlayerProfileContext();
            context.Resolve(Game.Instance.Resolver);
            // Such lists stand in matches.
            controller = new(isInCompetitionMode: true);
            controller.Initialize(context);
            controller.Setup(view, newModel);
        }
        else
            controller.Setup(newModel);
        // A character of the design has a picture of its own, and nothing else to show.
        view.playerView.Node.Active = newModel is not EncounterPlayerCardModel { CardLabel: not null };
        controller.ResumeState();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        controller?.ReleaseState();
    }
}
