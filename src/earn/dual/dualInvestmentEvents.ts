import { type EventParams, report } from '@/network/report/analytics';
import { defineEvent } from '@/network/report/defineEvent';

// Events of dual investments. In their names, "btd" stands for "buy the dip", "gc" for "covered gain" (taking profit), and "bc"
// for bots that buy and sell in turns. "btc" is the coin: buying the dip of Bitcoin has its own events. "pro" stands for bots
// with a distance from the market price instead of a fixed price.

// Fields that begin with "chosen_" describe the selected product, the others what the user has entered: `investment` is the coin
// to invest, `apy` the lowest annual rate that the user accepts.
const product = [
  'target_price',
  'investment',
  'amount',
  'apy',
  'chosen_target_price',
  'chosen_period',
  'chosen_apy',
] as const;
const choice = [...product, 'reinvestment'] as const;
const choiceInRange = [
  ...product,
  'lowest_price',
  'highest_price',
  'longest_period',
  'shortest_period',
  'highest_apy',
  'lowest_apy',
  'reinvestment',
] as const;
const homeProduct = ['apy', 'chosen_target_price', 'chosen_period', 'chosen_apy'] as const;

/** An event that takes its values as a record. Those of `defineEvent` take them one by one, in the order of their names. */
const recordEvent = (event: string) => (params: EventParams) => report(event, params);

/** Events of a purchase, on the list of products and on the confirmation page. */
const definePurchaseEvents = <Names extends readonly string[]>(event: string, names: Names) => ({
  back: defineEvent(`${event}_productlist_back_clicked`, ...names),
  next: defineEvent(`${event}_productlist_next_clicked`, ...names),
  warning: defineEvent(`${event}_confirm_warning_appear`, ...names, 'warning_type'),
  confirmBack: defineEvent(`${event}_confirm_back_clicked`, ...names),
  confirmOk: defineEvent(`${event}_confirm_ok_clicked`, ...names),
});

const btcDip = definePurchaseEvents('btc_buy_the_dip', choiceInRange);
const dip = definePurchaseEvents('buy_the_dip', choiceInRange);
const takeProfit = definePurchaseEvents('gcovered_gain', choice);

export const dualInvestmentEvents = {
  reportBTCDipProductsBackBtnClick: btcDip.back,
  reportBTCDipProductsNextBtnClick: btcDip.next,
  reportBTCDipConfirmWarningShow: btcDip.warning,
  reportBTCDipConfirmBackBtnClick: btcDip.confirmBack,
  reportBTCDipConfirmOkBtnClick: btcDip.confirmOk,
  reportDipProductsBackBtnClick: dip.back,
  reportDipProductsNextBtnClick: dip.next,
  reportDipConfirmWarningShow: dip.warning,
  reportDipConfirmBackBtnClick: dip.confirmBack,
  reportDipConfirmOkBtnClick: dip.confirmOk,
  reportTakeProfitProductsBackBtnClick: takeProfit.back,
  reportTakeProfitProductsNextBtnClick: takeProfit.next,
  reportTakeProfitConfirmWarningShow: takeProfit.warning,
  reportTakeProfitConfirmBackBtnClick: takeProfit.confirmBack,
  reportTakeProfitConfirmOkBtnClick: takeProfit.confirmOk,
  reportBuyTheDipProHomePageProductClick: defineEvent(
    'btd_v2_pro_homepage_product_clicked',
    'delta_market_price',
    ...homeProduct,
  ),
  reportBTCBuyTheDipHomePageProductClick: defineEvent(
    'btc_btd_v2_homepage_product_clicked',
    'target_price',
    ...homeProduct,
  ),
  reportGCProHomePageProductClick: defineEvent(
    'gc_v2_pro_homepage_product_clicked',
    'delta_market_price',
    ...homeProduct,
  ),

  reportBTCBuyTheDipHomeLookupProducts: defineEvent(
    'btc_btd_v2_home_lookup',
    'base',
    'price_limit',
    'lowest_apy',
  ),
  reportBuyTheDipHomeLookupProducts: defineEvent('btd_v2_home_lookup', 'base', 'price_limit', 'lowest_apy'),
  reportGCHomeLookupProducts: defineEvent('gc_v2_home_lookup', 'base', 'price_limit', 'lowest_apy'),
  reportBuyTheDipProHomeLookupProducts: defineEvent(
    'btd_v2_pro_home_lookup',
    'base',
    'lower_bound',
    'lowest_apy',
  ),
  reportGCProHomeLookupProducts: defineEvent('gc_v2_pro_home_lookup', 'base', 'lower_bound', 'lowest_apy'),
  // "option": the user has sorted the products by annual rate ("apy"), or by profit over the whole term ("pnl").
  reportBTCBuyTheDipOptionApy: defineEvent('btc_btd_v2_option_apy'),
  reportBTCBuyTheDipOptionPnl: defineEvent('btc_btd_v2_option_pnl'),
  reportBuyTheDipOptionApy: defineEvent('btd_v2_option_apy'),
  reportBuyTheDipOptionPnl: defineEvent('btd_v2_option_pnl'),
  reportBuyTheDipProOptionApy: defineEvent('btd_v2_pro_option_apy'),
  reportBuyTheDipProOptionPnl: defineEvent('btd_v2_pro_option_pnl'),
  reportGCOptionApy: defineEvent('gc_v2_option_apy'),
  reportGCOptionPnl: defineEvent('gc_v2_option_pnl'),
  reportGCProOptionApy: defineEvent('gc_v2_pro_option_apy'),
  reportGCProOptionPnl: defineEvent('gc_v2_pro_option_pnl'),
  reportBTCDipConfirmApyChangedRechoose: defineEvent('btc_btd_v2_confirm_apy_changed_rechoose'),
  reportBTCDipConfirmSoldOut: defineEvent('btc_btd_v2_confirm_sold_out'),
  reportDipConfirmApyChangedRechoose: defineEvent('btd_v2_confirm_apy_changed_rechoose'),
  reportDipConfirmSoldOut: defineEvent('btd_v2_confirm_sold_out'),
  reportDipProConfirmApyChangedRechoose: defineEvent('btd_v2_pro_confirm_apy_changed_rechoose'),
  reportDipProConfirmSoldOut: defineEvent('btd_v2_pro_confirm_sold_out'),
  reportGCConfirmApyChangedRechoose: defineEvent('gc_v2_confirm_apy_changed_rechoose'),
  reportGCConfirmSoldOut: defineEvent('gc_v2_confirm_sold_out'),
  reportGCProConfirmApyChangedRechoose: defineEvent('gc_v2_pro_confirm_apy_changed_rechoose'),
  reportGCProConfirmSoldOut: defineEvent('gc_v2_pro_confirm_sold_out'),
  // Reported in addition to the "confirm_ok_clicked" events above.
  reportBTCDipConfirmOk: recordEvent('btc_btd_v2_confirm_ok'),
  reportDipConfirmOk: recordEvent('btd_v2_confirm_ok'),
  reportDipProConfirmOk: recordEvent('btd_v2_pro_confirm_ok'),
  reportBTCDipMoneyReinvestEnable: defineEvent('btc_btd_v2_reinvest', 'enable'),
  reportDipMoneyReinvestEnable: defineEvent('btd_v2_reinvest', 'enable'),
  reportDipProMoneyReinvestEnable: defineEvent('btd_v2_pro_reinvest', 'enable'),
  reportBCBotAdvInvestNext: defineEvent('bc_bot_adv_invest_next'),
  reportBCBotOrderListShare: defineEvent('bc_bot_order_list_share'),
};
