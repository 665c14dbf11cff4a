/*
 * Picks the page and title ids for making a similar bot by narrowing down: first the tag, then
 * whether the bot works at a price or a rate, then the invested coin. The titles are lists of text
 * ids, still to be translated.
 */
import { DCAutoSubOrderType } from './autoTerms';
import { DualCoinType, DualInvestTag } from '../terms';

/** The pages inside the sheet of dual investments. */
export const DCSheetRouteEnum = {
  choose_coin: 'choose_coin',
  advanced_mode_confirm_page: 'advanced_mode_confirm_page',
  buy_and_sell_cycle_bot: 'buy_and_sell_cycle_bot',
  buy_fix_price: 'buy_fix_price',
  buy_fix_price_v2: 'buy_fix_price_v2',
  btc_fix_price_trading: 'btc_fix_price_trading',
  fix_price_trading: 'fix_price_trading',
  fix_rate_trading: 'fix_rate_trading',
  take_profit_trading: 'take_profit_trading',
} as const;

const { price_limit, price_limit_market_bound } = DCAutoSubOrderType;

const buying = 'dual_auto_fixed_price_buy_1';
const rate = { base: 'dcfm_vibrator_invest_base_title', currency: 'dcfm_vibrator_invest_currency_title' };

interface AutoData {
  dual_type: string;
  sub_order_type: string;
  base: string;
}

/** Which page a bot like another one is made on, and the ids of the texts in its title. */
export const strategyRouteOf = ({ dual_type, sub_order_type, base }: AutoData, tag?: DualInvestTag) => {
  // The tag outranks the other fields, so even a bot that invests the base coin gets this page.
  if (tag === DualInvestTag.buyTheDip) return { route: DCSheetRouteEnum.buy_fix_price_v2, title: [buying] };
  const isBase = dual_type === DualCoinType.base;
  const byRate = ['dcfm_vibrator_invest', isBase ? rate.base : rate.currency];
  const isAtPrice = sub_order_type === price_limit || sub_order_type === price_limit_market_bound;
  if (!isAtPrice) return { route: DCSheetRouteEnum.fix_rate_trading, title: byRate };
  // At a price with the quote coin invested, `base` decides: "BTC" opens `btc_fix_price_trading`,
  // "ETH" opens `buy_fix_price`, both under the same title.
  if (!isBase) {
    const { btc_fix_price_trading, buy_fix_price } = DCSheetRouteEnum;
    return { route: base === 'BTC' ? btc_fix_price_trading : buy_fix_price, title: [buying] };
  }
  // Only base coin bots at a price get here, so the second branch means
  // `price_limit_market_bound`, and its `byRate` title ends with `rate.base`.
  return sub_order_type === price_limit
    ? { route: DCSheetRouteEnum.fix_price_trading, title: ['dual_v2_take_profit_auto_title'] }
    : { route: DCSheetRouteEnum.take_profit_trading, title: byRate };
};
