// Looks of offers, prices and questions about purchases.
global using BuyWithCurrencyButtonStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.BuyWithCurrencyButton>;
global using EventOfferSlotStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.EventOfferSlot>;
global using GoogleAccountLoginPopupStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.GoogleAccountLoginPopup>;
global using IdfaPopupButtonsStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.IdfaPopupButtons>;
global using IdfaPopupStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.IdfaPopup>;
global using LinkedChainOfferSingleElementStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.LinkedChainOfferSingleElement>;
global using LinkedChainOfferStateLockedStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.LinkedChainOfferStateLocked>;
global using MultiShopButtonsStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.MultiShopButtons>;
global using OfferpackCustomPrefabTypeStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.OfferPackCustomPrefabType>;
global using OfferPackElementTypeStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.OfferPackElementType>;
global using PopupButtonStyleStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.PopupButtonStyle>;
global using PriceElementStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.PriceElement>;
global using ShopIconSizeStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ShopIconSize>;
global using ShopItemTimePromoStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ShopItemTimePromo>;
global using ShopParticlesONStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.ShopParticlesON>;
global using SingleShopItemSlotStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.SingleShopItemSlot>;
global using TolvaneSurveyPopupStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.TolvaneSurveyPopup>;
global using VipTierPanelCardStateSwitch = Tarnhook.Ui.Switches.StateSwitch<Tarnhook.Ui.Switches.VipTierPanelCard>;

namespace Tarnhook.Ui.Switches;

public enum BuyWithCurrencyButton
{
    BASIC,
    HC,
    SC,
    ENGAGEMENT,
}

public enum EventOfferSlot
{
    OFFER_PACK,
    CHAIN_OFFER,
}

public enum GoogleAccountLoginPopup
{
    BASIC,
    LEVEL_VISIBLE,
    LEVEL_HIDDEN,
}

public enum IdfaPopupButtons
{
    BASIC,
    BLUE,
    GREEN,
    ORANGE,
    REWARD,
}

public enum IdfaPopup
{
    BASIC,
    A,
    B,
    C,
}

public enum LinkedChainOfferSingleElement
{
    BASIC,
    ACTIVE,
    BOUGHT,
    LOCKED,
}

public enum LinkedChainOfferStateLocked
{
    BASIC,
    PARTIAL,
    MYSTERY,
    OFF,
}

public enum MultiShopButtons
{
    BASIC,
    ADD,
    SUBTRACT,
    ALL,
    SHOW_ALL_GREYED_OUT,
    SHOW_ADD_GREYED_OUT,
    SHOW_SUBSTRACT_GREYED_OUT,
}

public enum OfferPackCustomPrefabType
{
    [DefaultState]
    Default = 1,
    CustomCharacter = 2,
    ModernLayout = 3,
}

public enum OfferPackElementType
{
    BASIC,
    DEFAULT,
    CUSTOM,
    CHAIN,
    NEWCHAINOFFER,
    CAROUSELCHAINOFFER,
    MOVABLECHAINOFFER,
    SEQUENCECHAINOFFER,
}

public enum PopupButtonStyle
{
    BASIC,
    TEXT,
    IMAGE,

    [DefaultState]
    PRICE,
}

public enum PriceElement
{
    SOFT_CURRENCY,
    HARD_CURRENCY,
    EXPERIENCE,
    IN_APP,
    FREE,
    ENGAGEMENT_CURRENCY,
}

public enum ShopIconSize
{
    BASIC,
    LARGE,
    MEDIUM,
    SMALL,
}

public enum ShopItemTimePromo
{
    BASIC,
    CARD,
}

public enum ShopParticlesON
{
    BASIC,
    BOOSTER,
    HCPACK,
}

public enum SingleShopItemSlot
{
    BASIC,
    CARD_SLOT,
    IN_APP_PURCHASE,
    BOOSTER,
    ROD_CARD,
    GIFT_CODE,
}

public enum TolvaneSurveyPopup
{
    DISABLED,
    ENABLED,
}

public enum VipTierPanelCard
{
    BASIC,
    Current,
    Next,
    Shown,
    Hidden,
}
