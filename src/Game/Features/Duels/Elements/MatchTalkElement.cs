using Tarnhook.Features.Vanity;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>What one can say in a match: a press on the face folds it out.</summary>
public sealed class MatchTalkElement : Component
{
    const int Quick = 5;

    public required TkButton button;
    public required CanvasGroup group;
    public required TooltipElement popover;
    public required ViewContainer emotes;
    public required TkButton moreButton;

    MatchTalk? talk;
    IReadOnlyList<VanityItemModel>? shown;

    public OrderedDelegate<VanityItemModel> Picked { get; } = new();

    /// <summary>Above the button there is room for all of it.</summary>
    public static MatchTalkElement Build(INode ui, At at)
    {
        const float Small = .78f;
        var all = ui.Node.Child(at, "Talk");
        var button = all.RoundButton(Fill, "");
        button.Picture(Fill.Inset(16, 14, 16, 18), "players/emote-smile").CatchesPointer = false;
        var popover = all.Popover(Spot(.5f, 1, 760, 148).Up(164), button, new(.5f, 0));
        var row = popover.Body.Child(Left(5 * 116 + 12).Along(12), "Emotes");
        var small = row.Child(Spot(0, .5f, (5 * 116 + 12) / Small, 140).Turn(0, .5f), "Row");
        small.Scale = new(Small, Small, 1);
        small.Add(new HorizontalGroup { Spacing = 8, Align = new(0, .5f) });
        return all.Add(
            new MatchTalkElement
            {
                button = button,
                group = button.Node.Add(new CanvasGroup()),
                popover = popover,
                emotes = small.Add(new LayoutGroupViewContainer()),
                moreButton = popover.Body.RoundButton(Right(104).High(104).Along(-18), "chat"),
            }
        );
    }

    public void Show(MatchTalk talk)
    {
        this.talk = talk;
        Node.Active = DuelModel.Settings.ChatEnabled;
        ShowOwned(talk.OwnedEmotes);
    }

    void ShowOwned(IReadOnlyList<VanityItemModel> owned)
    {
        shown = owned;
        emotes.Setup(
            new TkUniformListAdapter<VanityItemModel>(
                IconEmoteElement.Element,
                owned.Where(emote => emote.Graphic is not null).Take(Quick)
            ).WithAction(element => ((BaseEmoteElement)element).Picked = Say)
        );
    }

    /// <summary>All that he has, words too.</summary>
    public async Task ChooseFromAll(Game game)
    {
        popover.Hide();
        if (talk is not null && await game.VanityItemManager.OpenEmotesPopup(talk.OwnedEmotes) is { } emote)
            Picked.Invoke(emote);
    }

    void Say(VanityItemModel emote)
    {
        popover.Hide();
        Picked.Invoke(emote);
    }

    /// <summary>Who has just said something is not asked for more: it would not be heard.</summary>
    protected override void EachFrame()
    {
        button.IsBusy = talk is { CanSend: false };
        group.Alpha = button.IsBusy ? .4f : 1;
        // The server may have told of them only now.
        if (talk is not null && talk.OwnedEmotes != shown)
            ShowOwned(talk.OwnedEmotes);
    }
}
