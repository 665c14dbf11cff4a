/*
 * Turns positional arguments into named analytics parameters for purchases of dual investments.
 * The lists at the top fix the order of the arguments: `funnelEvent` pairs the first value with
 * the first name, and so on, and passes the record to `report`, which adds it to the queue of the
 * collector. `funnel` derives five events of a purchase from one prefix, and the exported object
 * gives them the names that callers use. Moving a name within a list therefore shifts the meaning
 * of the arguments at each call.
 */
import { report } from './analytics';

// Events of dual investments. Each function takes the values of its parameters in order.

const product = [
  'target_price',
  'investment',
  'amount',
  'apy',
  'chosen_target_price',
  'chosen_period',
  'chosen_apy',
] as const;
/**
 * The eighth argument here is `reinvestment`, right after the seven product values.
 */
const choice = [...product, 'reinvestment'] as const;
/**
 * The six limits stand before `reinvestment`, which is thus the 14th argument here, but the eighth
 * with `choice`.
 */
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
/**
 * Spread behind one leading price parameter, so `apy` is the second argument of the home page
 * events.
 */
const homeProduct = ['apy', 'chosen_target_price', 'chosen_period', 'chosen_apy'] as const;

/**
 * `undefined` lets a caller keep the position of a value that it doesn't have.
 */
type Value = string | number | boolean | undefined;

/**
 * Lists declared `as const` have a fixed length, so the compiler demands one argument for each
 * name.
 */
const funnelEvent =
  <Names extends readonly string[]>(event: string, names: Names) =>
  (...values: { [Index in keyof Names]: Value }) =>
    report(event, Object.fromEntries(names.map((name, index) => [name, values[index]])));

/** Events of a purchase, on the list of products and on the confirmation page. */
const funnel = <Names extends readonly string[]>(event: string, names: Names) => ({
  back: funnelEvent(`${event}_productlist_back_clicked`, names),
  next: funnelEvent(`${event}_productlist_next_clicked`, names),
  warning: funnelEvent(`${event}_confirm_warning_appear`, [...names, 'warning_type'] as const),
  confirmBack: funnelEvent(`${event}_confirm_back_clicked`, names),
  confirmOk: funnelEvent(`${event}_confirm_ok_clicked`, names),
});

/**
 * The prefix becomes part of each event name, such as `btc_buy_the_dip_confirm_ok_clicked`.
 */
const btcDip = funnel('btc_buy_the_dip', choiceInRange);
const dip = funnel('buy_the_dip', choiceInRange);
const takeProfit = funnel('gcovered_gain', choice);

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
  reportBuyTheDipProHomePageProductClick: funnelEvent('btd_v2_pro_homepage_product_clicked', [
    'delta_market_price',
    ...homeProduct,
  ]),
  reportBTCBuyTheDipHomePageProductClick: funnelEvent('btc_btd_v2_homepage_product_clicked', [
    'target_price',
    ...homeProduct,
  ]),
  reportGCProHomePageProductClick: funnelEvent('gc_v2_pro_homepage_product_clicked', [
    'delta_market_price',
    ...homeProduct,
  ]),
};
