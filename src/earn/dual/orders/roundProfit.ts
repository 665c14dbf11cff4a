import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import {
  type CoinValue,
  isNumber,
  investedCoinOf,
  toDecimalPlaces,
  toRatio,
  unknownRatio,
  unknownText,
  yearlyPercent,
} from '@/earn/dual/figures';
import { DualCoinType } from '@/earn/dual/terms';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { DualOrderRedeemState, type DualOrderRecord, isBeingPlaced } from './orderTerms';

// Interest and profit of one dual investment: a single one, or one round of a bot. The user invests one of two coins for a term,
// and is paid back with interest in either coin, depending on the price at the end. "Arbitrage" in the names below means this
// interest.

const profitOf = (received = 'NaN', invested = 'NaN') => new SafeDecimal(received).minus(invested);

/**
 * Interest until the end of the investment, or until its early redemption, in the invested coin. Open investments are
 * calculated as if that coin is paid back. Unknown while the order is being placed.
 */
export const getRoundArbitrageInterest = (order: DualOrderRecord | undefined): CoinValue => {
  // Without an investment, the interest counts as 0 in sums, but reads "--".
  if (!order) return { value: '0', display: unknownText, unit: '' };
  const { coin, decimals } = investedCoinOf(order, order.dual_type);
  const figure = (value: SafeDecimal): CoinValue => ({
    value: value.toFixed(),
    display: toDecimalPlaces(value, decimals),
    unit: coin,
  });
  const isBase = order.dual_type === DualCoinType.base;
  if (order.redeem_state === DualOrderRedeemState.REDEEMED)
    return figure(
      isBase
        ? profitOf(order.redeem_base_amount, order.base_filled)
        : profitOf(order.redeem_currency_amount, order.currency_filled),
    );
  // The record contains only the part that is filled so far, so the interest would be too low.
  if (isBeingPlaced(order)) return figure(new SafeDecimal(Number.NaN));
  const { dual_filled, base_settle_ratio, currency_settle_ratio, strike, currency_filled } = order;
  if (isBase) return figure(new SafeDecimal(dual_filled).times(base_settle_ratio));
  // `dual_filled` is in the base coin, even if the quote coin was invested. The strike price converts it.
  const payout = new SafeDecimal(currency_settle_ratio).plus(1).times(dual_filled).times(strike);
  return figure(payout.minus(orNaN(currency_filled)));
};

/** Interest of a bot's current round, with the rates of the round. */
export const getCurrentArbitrage = ({ current_invest: round }: DualAutoBotOrder) => {
  if (!round)
    return {
      value: unknownText,
      display: unknownText,
      unit: unknownText,
      ratio: unknownRatio,
      apy: unknownText,
    };
  const ratio = new SafeDecimal(
    round.dual_type === DualCoinType.base ? round.base_settle_ratio : round.currency_settle_ratio,
  );
  return {
    ...getRoundArbitrageInterest(round),
    ratio: toRatio(ratio),
    apy: yearlyPercent(ratio, round.create_time, round.expire_time),
  };
};

/** Converts the interest of a round to the quote coin. Unknown for base coins without a price. */
export const transformArbitrageInterestToCurrency = (
  { value }: CoinValue,
  order: DualOrderRecord | undefined,
  price: string | undefined,
): string => {
  if (order?.dual_type !== DualCoinType.base || Number(value) === 0) return value;
  return isNumber(value) && isNumber(price) ? new SafeDecimal(value).times(price).toFixed() : unknownText;
};

/** Profit or loss of redeeming the current investment early, in the invested coin. "0" if the server offers no redemption. */
export const getCurrentRoundRedeemProfit = (entry: DualAutoBotOrder | DualOrderRecord): string => {
  // Only bots have an `hm_order_id`.
  const redemption = 'hm_order_id' in entry ? entry.current_invest?.redemption : entry.redemption;
  if (!redemption) return '0';
  const { dual_type, base_amount, currency_amount, redeem_base_amount, redeem_currency_amount } = redemption;
  const [received, invested] =
    dual_type === DualCoinType.base
      ? [redeem_base_amount, base_amount]
      : [redeem_currency_amount, currency_amount];
  return toDecimalPlaces(profitOf(received, invested), investedCoinOf(entry, dual_type).decimals);
};
