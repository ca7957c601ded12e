using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Village;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Lists;
using Tarnhook.Framework.Mvc;
using Tarnhook.Framework.Root;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

/// <summary>The parts of windows as they stand in one.</summary>
static class WindowElements
{
    static readonly string[] names = ["Silver Otter", "Marlow", "Old Heron", "Tide & Turn", "Birk"];
    static readonly string[] faces = ["players/bear", "players/ada", "players/emil", "players/cat", "players/bruno"];

    static ILoadEntry Face(int place) => LoadEntry.CreateFromResource(faces[place - 1]);

    public static void Build(Node sheet)
    {
        var room = sheet.Child(Spot(0, 1, 1920, 1080).Turn(0, 1), "Window");
        room.Scale = new(.8f);
        room.Clip(Fill);
        var frame = room.FullWindow("wheel.title");
        frame.Title.Text = Phrasel.GetPhrasel("goToShopTitle");
        var pages = frame.Room.TabPages(Fill.Inset(470, 0, 0, 0));
        Tabs(pages);
        var money = room.Below<CurrencyPanelView>()!;
        money.Setup(
            new()
            {
                ActiveCurrencies = new TkUniformListAdapter<WalletElementViewModel>(
                    money.ElementTemplate,
                    [
                        PartElements.Model(ResourceTypes.SOFT_CURRENCY, "128K"),
                        PartElements.Model(ResourceTypes.HARD_CURRENCY, "72"),
                    ]
                ),
            }
        );
        Left(frame.Room.Child(At.Left(440), "Left"));
        Page(pages.Room);
    }

    static void Tabs(TabPages pages)
    {
        var selected = new UpdatableModel<string>("claim");
        string[] keys = ["claim", "album.upgrade", "ok", "cancel"];
        pages.Tabs.Setup(
            new TkUniformListAdapter<TabButtonModel>(
                TabButtons.Tab,
                keys.Select(
                    (key, i) =>
                        new TabButtonModel<string>(key, selected, Phrasel.GetPhrasel(key)).WithNotification(
                            i == 1 ? new SimpleAmountNotification(3) : null
                        )
                )
            )
        );
    }

    static void Left(Node column)
    {
        var panel = column.Panel(Fill.Inset(0, 104, 0, 0), Skin.Panel);
        panel.Says(Top(44).Inset(30, 22, 30, 0), Skin.Text.Heading, "album.upgrade");
        var stepper = panel.Put(ComboBoxView.Element, Top(76).Inset(20, 84, 20, 0));
        stepper.Setup(new() { SelectedText = { Value = "Ember Fjord" } });
        panel.Phrase(Top(130).Inset(30, 180, 30, 0), Skin.Text.Body.Sized(28), "resource_shop_sc_description");
        panel.Put(TimeCounterView.Text, Top(40).Wide(240).Up(-326)).Setup(new TimeCounterModel(8000));
        panel.Button(Bottom(92).Wide(330).Up(126), Skin.Green, "album.upgrade", "up");
        panel.Button(Bottom(80).Wide(330).Up(28), Skin.Blue, "claim");
        panel.Hint(Spot(1, 1, 60, 60).Inset(0, 12, 12, 0), "album.inPacks");
        var picker = column.Put(PickerView.Element, Top(84));
        picker.Setup(
            new()
            {
                SelectedName = { Value = "Fire pike" },
                SelectedIcon = { Value = LoadEntry.CreateFromResource("icons/fish") },
                SelectedTimeCounter = { Value = new(7300) },
                Elements = new TkUniformListAdapter<IPickerElementModel>(PickerElement.Entry, []),
            }
        );
    }

    static void Page(Node page)
    {
        var bar = page.MarkedBar(Top(40).Inset(30, 20, 60, 0), Skin.Gold, RankingPlaceElement.Template);
        bar.SetInitializer((mark, i) => mark.Get<RankingPlaceElement>()!.Setup(new(i + 1)));
        bar.Setup(new([new(.3f, 10), new(.65f, 50), new(1, 250)], new(30)));
        var rewards = page.Panel(Top(270).Inset(0, 100, 0, 0), Skin.Panel);
        rewards
            .List(Fill.Inset(24, 14, 24, 10), Flow.Right(14))
            .Setup(new TkUniformListAdapter<ThresholdViewModel>(ThresholdView.Element, Thresholds(6)));
        page.List(Fill.Inset(0, 390, 0, 0), Flow.Down(10))
            .Setup(
                new TkUniformListAdapter<RankingRowModel>(
                    RankingRowView.Row,
                    names.Select((name, i) => Row(i + 1, name))
                ).WithAction(row =>
                {
                    var view = (RankingRowView)row;
                    view.player.avatar!.Setup(
                        new() { Avatar = { Value = new IconModelHandler().Convert(Face(view.Model.Place)) } }
                    );
                    view.player.Setup(
                        new()
                        {
                            Name = { Value = view.Model.Player.Name },
                            Level = { Value = $"{40 - view.Model.Place * 3}" },
                            Flag = { Value = LoadEntry.CreateFromResource("resources/flags/no") },
                            IsMeState = { Value = view.Model.Place == 2 ? "on" : "off" },
                        }
                    );
                })
            );
    }

    public static IEnumerable<ThresholdViewModel> Thresholds(int count)
    {
        ResourceType[] types = [ResourceType.SOFT_CURRENCY, ResourceType.HARD_CURRENCY];
        for (int i = 0; i < count; i++)
            yield return new()
            {
                Reward = new PackAmountElementWrapper(
                    new(PackElementType.RESOURCE, types[i % 2].Id, (i + 1) * 50, false, 0),
                    Stage.Player.Backpack
                ),
                Status =
                    i < 2 ? "claimed"
                    : i == 2 ? "active"
                    : "locked",
                Type = i == count - 1 ? "grand" : "normal",
                Points = $"{(i + 1) * 40}",
            };
    }

    static RankingRowModel Row(int place, string name)
    {
        var player = new Player.PlayerProfileModel();
        player.Update(new Protocol.PlayerGeneralInfo { name = name, id = $"{place}" });
        return new(place, player, $"{5200 - place * 730:N0}")
        {
            Reward = place <= 3 ? new IconModelHandler().Convert(LoadEntry.CreateFromResource("icons/chest")) : null,
        };
    }
}

/// <summary>Smaller parts of windows, in all their looks.</summary>
static class PartElements
{
    public static void Build(Node sheet)
    {
        float down = 0;
        Wallet(
            sheet.Strip(
                ref down,
                270,
                "A wallet that folds out; a panel that a button opens; a feature that is not open"
            )
        );
        Choices(sheet.Strip(ref down, 110, "One of several: with pages, with pictures, as buttons of a layout"));
        Flying(sheet.Strip(ref down, 100, "What is won flies to where it is counted"));
        Places(sheet.Strip(ref down, 70, "Places in a ranking"));
        Toast(sheet.Strip(ref down, 120, "Toasts"));
    }

    static void Wallet(Node area)
    {
        var wallet = area.Put(TopBarWalletView.Row, Spot(0, 1, 860, 56).Along(10));
        Set(wallet.scElementView, ResourceTypes.SOFT_CURRENCY, "128K");
        Set(wallet.hcElementView, ResourceTypes.HARD_CURRENCY, "72");
        wallet.pricePointInGamePriceElementView!.Node.Active = false;
        Set(wallet.dropDownWalletView.dropDownLabel, ResourceTypes.SOFT_CURRENCY, "1,250");
        wallet.dropDownWalletView.Setup(
            new DropDownWalletViewModel
            {
                Adapter = new TkUniformListAdapter<WalletElementViewModel>(
                    wallet.dropDownWalletView.dropDownItemTemplate,
                    [
                        Model(ResourceTypes.SOFT_CURRENCY, "1,250"),
                        Model(ResourceTypes.HARD_CURRENCY, "8"),
                        Model(ResourceTypes.EXPERIENCE, "340"),
                    ]
                ),
                VisibleState = { Value = "on" },
            }
        );
        var cover = area.Panel(Spot(1, 1, 560, 264), Skin.Panel);
        cover.Put(LockFeatureBlende.Cover, Fill).Setup(new NotYet());
    }

    static void Choices(Node row)
    {
        var radio = row.Put(TabButtons.Row, Spot(0, .5f, 600, 76).Turn(0, .5f));
        radio
            .Node.Add(new DynamicRadioButtons<int> { container = radio })
            .SetupWithDataDefinition([
                new(0) { text = "claim" },
                new(1) { text = "ok", notification = new SimpleAmountNotification(2) },
                new(2) { text = "cancel", icon = LoadEntry.CreateFromResource("icons/coin") },
            ]);
        var buttons = Enumerable.Range(0, 3).Select(i => row.Toggle(Spot(0, .5f, 108, 56).Along(720 + i * 130)));
        var plain = row.Add(new RadioButtonsNew { buttons = [.. buttons] });
        plain.Select(plain.buttons[1]);
    }

    static void Flying(Node row)
    {
        var from = row.Icon(Spot(0, .5f, 90, 90).Along(20), "chest");
        var counter = row.Put(Currencies.Element, Spot(0, .5f, 250, 56).Along(900));
        Set(counter, ResourceTypes.SOFT_CURRENCY, "0");
        var flights = row.Child(Fill, "Flights").Add(new UITargetParticleAnimation());
        var coin = AssetFiles.Load<Art>("icons/coin");
        var fly = row.Button(Spot(1, .5f, 260, 80), Skin.Gold, "claim");
        fly.OnClick += Fly;
        row.Add(new Sequence(Step.Call(Fly), Step.Wait(1.4f)) { Loops = -1, Auto = true });

        void Fly()
        {
            var (a, b) = (from.Node.WorldPosition, counter.AnimationTarget!.GetPosition());
            flights.GetBuilder(new(a.X, a.Y), b, 10).SetIcon(coin).Build().Start();
        }
    }

    static void Places(Node row)
    {
        int[] places = [1, 2, 3, 4, 27, 0];
        for (int i = 0; i < places.Length; i++)
            row.Put(RankingPlaceElement.Template, Spot(0, .5f, 64, 64).Along(i * 90)).Setup(new(places[i]));
        row.Put(RankingPlaceElement.Template, Spot(0, .5f, 110, 64).Along(560)).Setup(new(11, 50));
    }

    static void Toast(Node row)
    {
        var changed = row.Put(FisheryPowerToasts.Changed, Spot(0, .5f, 640, 110));
        changed.Setup(new(10, 34, LiveContent.AllFisheries.First().Id, ["STARS"]));
        changed.showAnimation.Time = 1;
        var better = row.Put(FisheryPowerToasts.Upgraded, Spot(0, .5f, 760, 110).Along(680));
        better.Setup(new(new(0, .1f, 0), new(.05f, .125f, .2f), "lake"));
        better.showAnimation.Time = 1;
    }

    static void Set(WalletElementView view, string id, string amount) => view.Setup(Model(id, amount));

    public static WalletElementViewModel Model(string id, string amount) =>
        new()
        {
            AmountText = { Value = amount },
            Icon = { Value = LiveContent.GetResourcePackElement(id)?.SmallIcon?.ToDefaultEntry() },
        };

    sealed class NotYet : UpdatableModel, ILockFeatureModel
    {
        public LockFeatureType Type => LockFeatureType.SHOP;
        public bool Locked => true;
        public bool HideWhenLocked => false;
        public string Hint => "gearLockedInfo";
        public string Id => "shop";
        public int UnlockValue => 5;
    }
}
