using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Profile;

/// <summary>Who has asked for a name: the player, or the game.</summary>
public sealed record SetPlayerNameModel(NameChangeRequest.Source OpeningSource) : IModel
{
    /// <summary>Only who follows the game's wish is paid for it.</summary>
    public RewardContentModel? Reward =>
        OpeningSource == NameChangeRequest.Source.POPUP
            ? LiveContent.GetReward(LiveContent.PlayerNameChangeSettings.RewardId)
            : null;
}

public sealed class SetPlayerNameContext : TarnhookContext;

/// <summary>The player types a name; the server takes it or not.</summary>
public sealed class SetPlayerNameState
    : BaseWindowState<
        SetPlayerNameState,
        SetPlayerNameMainController,
        SetPlayerNameWindowMainView,
        SetPlayerNameModel,
        SetPlayerNameContext
    >;

public sealed class SetPlayerNameWindowMainView : TkMainView<SetPlayerNameModel>
{
    public required TkButton confirmButton;
    public required TextField inputField;
    public required Label rules;
    public required LoadableImage character;
    public required CompositeRewardElement rewardElement;

    [States("on", "off")]
    public required TarnhookStateSwitch hasRewardStateSwitch;

    [Window(typeof(SetPlayerNameState), Size = WindowSize.POPUP)]
    static readonly Template<SetPlayerNameWindowMainView> Window = new("profile/set-name", Build)
    {
        Open = Examples.Window<SetPlayerNameState, SetPlayerNameModel>(_ => new(NameChangeRequest.Source.POPUP)),
    };

    static At Rules => Top(72).Inset(130, 272, 130, 0);

    /// <summary>In letters.</summary>
    internal static int ShortestName => Math.Max(1, (int)LiveContent.PlayerNameChangeSettings.NameLength.Min);

    static SetPlayerNameWindowMainView Build(Node ui)
    {
        ui.Place(Fill);
        var shade = ui.Box(Fill, Skin.Shade);
        var popup = ui.Popup(Centre(860, 510), "", Ground.Water, "edit");
        popup.Title.Node.Add(new PhraselText { TranslationId = "name.title" });
        popup.Phrase(Top(60).Inset(60, 76, 60, 0), Skin.Text.Body, "name.text");
        var well = popup.Panel(Top(92).Inset(90, 170, 90, 0), Skin.Well);
        // Who will have to call it across the water. He stands where the screen ends, as he does.
        var character = ui.Image(Spot(.5f, 0, 620, 590).Along(-620), "Captain");
        character.LooksAhead();
        var typed = well.Child(Fill.Inset(30, 0, 30, 0), "Name");
        typed.Add(new HitBox());
        typed.Add(new Label { Style = Skin.Text.Value.Sized(46) });
        var field = typed.Add(new TextField { Kind = TypeKind.Name });
        // Whoever presses beside it can go on typing.
        shade.Node.Add(new TkButton { ClickSound = null }).OnClick.AddListener(() => field.Select());
        var reward = popup.Put(RewardElements.Bare, Spot(1, 0, 180, 200).Inset(0, 0, 70, 10));
        reward.Node.Scale = new(.6f, .6f, 1);
        // A number beside "OK" might be the price.
        var gift = popup.Phrase(Spot(1, 0, 220, 34).Inset(0, 0, 50, 168), Skin.Text.Small.Sized(26), "name.gift");
        return new()
        {
            closeButton = popup.Close,
            confirmButton = popup.FootButton(Skin.Blue, "ok").AsMain(),
            inputField = field,
            rules = popup.Text(Rules, Skin.Text.Small.Sized(26) with { Wrap = true }),
            character = character,
            rewardElement = reward,
            hasRewardStateSwitch = ui.Switch("on", "off").Show(reward, "on").Show(gift, "on"),
        };
    }

    protected override void OnModelChanged(SetPlayerNameModel? oldModel, SetPlayerNameModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var settings = LiveContent.PlayerNameChangeSettings;
        character.Setup(settings.Character.ToDefaultEntry());
        List<string> lines = [];
        if ((int)settings.NameLength.Max is > 0 and var most)
            lines.Add(Phrasel.GetPhrasel("name.rules", ShortestName, most));
        if (settings.MaxAllowedChanges > 0)
            lines.Add(Phrasel.GetPhrasel("name.changes", settings.MaxAllowedChanges));
        rules.Text = string.Join('\n', lines);
        var brings = newModel.Reward?.UnsortedPackElementModels.FirstOrDefault();
        hasRewardStateSwitch.Show(brings is not null);
        // Beside what it brings.
        rules.Node.Place(brings is null ? Rules : Rules.Wide(400));
        if (brings is not null)
            rewardElement.Setup(ModelHandlers.PackModelHandlerInstance.Convert(brings));
    }
}

public sealed class SetPlayerNameMainController
    : BaseMainController<SetPlayerNameWindowMainView, SetPlayerNameModel, SetPlayerNameContext>
{
    string CurrentName => Context.Game.PlayerManager.Player.Profile.Name;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        var (field, length) = (View.inputField, LiveContent.PlayerNameChangeSettings.NameLength);
        field.Limit = (int)length.Max;
        field.Text = CurrentName;
        field.Deselected += () =>
        {
            if (field.Text.Length == 0)
                field.Text = CurrentName;
        };
        // Whoever types gets a new name, whoever does not keeps the old one.
        field.Selected += () =>
        {
            if (field.Text == CurrentName)
                field.Select(all: true);
        };
        field.Changed += CheckLength;
        field.Submitted += _ => Confirm();
        CheckLength(field.Text);
        Dispatcher.RegisterEvent(View.confirmButton.OnClick, Confirm);
        // Whoever presses it too soon goes on typing.
        Dispatcher.RegisterEvent(View.confirmButton.ClickedDisabled, () => field.Select());
        Dispatcher.RegisterEvent(
            View.rewardElement.RewardClicked,
            _ => Context.ChangeState<SetPlayerNameRewardState, SetPlayerNameRewardModel>(new(Model.Reward!))
        );
    }

    /// <summary>Also who comes back from a look at the reward can type at once.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        View.inputField.Select();
    }

    void CheckLength(string name) =>
        View.confirmButton.Interactable = name.Length >= SetPlayerNameWindowMainView.ShortestName;

    void Confirm()
    {
        if (!View.confirmButton.Interactable)
            return;
        // A name that nobody wants can be sent again only after it has been changed.
        View.confirmButton.Interactable = false;
        Context.Game.PlayerManager.ChangeName(
            View.inputField.Text,
            Model.OpeningSource,
            () =>
            {
                Result = true;
                Context.GoBackToPreviousState();
            },
            isUnwanted =>
            {
                Result = false;
                if (!isUnwanted && Status != Status.Destroyed)
                    CheckLength(View.inputField.Text);
            }
        );
    }
}

/// <param name="Reward">All that a name brings.</param>
public sealed record SetPlayerNameRewardModel(RewardContentModel Reward) : IModel;

/// <summary>What a name brings.</summary>
public sealed class SetPlayerNameRewardState
    : BaseWindowState<
        SetPlayerNameRewardState,
        SetPlayerNameRewardMainController,
        SetPlayerNameRewardWindowMainView,
        SetPlayerNameRewardModel,
        SetPlayerNameContext
    >;

/// <inheritdoc cref="SetPlayerNameRewardState"/>
public sealed class SetPlayerNameRewardMainController
    : BaseMainController<SetPlayerNameRewardWindowMainView, SetPlayerNameRewardModel, SetPlayerNameContext>
{
    readonly RewardListController rewards = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(rewards, View.rewards, RewardListModel.CreateFromRewardContentModel(Model.Reward));
    }
}

/// <inheritdoc cref="SetPlayerNameRewardState"/>
public sealed class SetPlayerNameRewardWindowMainView : TkMainView<SetPlayerNameRewardModel>
{
    public required RewardListView rewards;

    [Window(typeof(SetPlayerNameRewardState), Size = WindowSize.POPUP)]
    static readonly Template<SetPlayerNameRewardWindowMainView> Window = new(
        "profile/name-reward",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(760, 480), "name.reward", face: Ground.Water);
            return new() { closeButton = popup.Close, rewards = popup.Rewards(Fill.Inset(30, 120, 30, 50), 1.4f) };
        }
    )
    {
        Open = Examples.Window<SetPlayerNameRewardState, SetPlayerNameRewardModel>(_ =>
            new(new SetPlayerNameModel(NameChangeRequest.Source.POPUP).Reward!)
        ),
    };
}
