import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { type Figure, isNumber, sideOf, toDecimalPlaces, unknown } from '@/earn/dual/figures';
import { DualCoinType, DualOrderRedeemState, type DualOrderRecord } from '@/earn/dual/terms';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

// The figures of one dual investment: by hand, or a cycle of a bot.

const gainOf = (back = 'NaN', paid = 'NaN') => new SafeDecimal(back).minus(paid);

/** What it earns until its end, or has earned where it ended early, in the coin that was put in. */
export const getRoundArbitrageInterest = (order: DualOrderRecord | undefined): Figure => {
  if (!order) return { value: '0', display: unknown, unit: '' };
  const { coin, decimals } = sideOf(order, order.dual_type);
  const figure = (value: SafeDecimal): Figure => ({
    value: value.toFixed(),
    display: toDecimalPlaces(value, decimals),
    unit: coin,
  });
  const isBase = order.dual_type === DualCoinType.base;
  if (order.redeem_state === DualOrderRedeemState.REDEEMED)
    return figure(
      isBase
        ? gainOf(order.redeem_base_amount, order.base_filled)
        : gainOf(order.redeem_currency_amount, order.currency_filled),
    );
  const { dual_filled, base_settle_ratio, currency_settle_ratio, strike, currency_filled } = order;
  if (isBase) return figure(new SafeDecimal(dual_filled).times(base_settle_ratio));
  const end = new SafeDecimal(currency_settle_ratio).plus(1).times(dual_filled).times(strike);
  return figure(end.minus(orNaN(currency_filled)));
};

/** That interest in the coin that the base coin is priced in; unknown without a price for base coins. */
export const transformArbitrageInterestToCurrency = (
  { value }: Figure,
  order: DualOrderRecord | undefined,
  price: string | undefined,
): string => {
  if (order?.dual_type !== DualCoinType.base || Number(value) === 0) return value;
  return isNumber(value) && isNumber(price) ? new SafeDecimal(value).times(price).toFixed() : unknown;
};

/** What leaving the current investment early gains or loses, in the coin that was put in. */
export const getCurrentRoundRedeemProfit = (order: DualAutoBotOrder | DualOrderRecord): string => {
  const redemption = 'hm_order_id' in order ? order.current_invest?.redemption : order.redemption;
  if (!redemption) return '0';
  const { dual_type, base_amount, currency_amount, redeem_base_amount, redeem_currency_amount } = redemption;
  const [back, paid] =
    dual_type === DualCoinType.base
      ? [redeem_base_amount, base_amount]
      : [redeem_currency_amount, currency_amount];
  return toDecimalPlaces(gainOf(back, paid), sideOf(order, dual_type).decimals);
};
