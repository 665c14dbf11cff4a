import { isNonZero, isNumber, toDecimalPlaces } from '@/earn/dual/figures';
import { DualCoinType, type DualProductRecord } from '@/earn/dual/terms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { DualOrderRedeemState, type DualOrderRecord, isBeingPlaced } from './orderTerms';
import { sentAmounts } from './sentAmounts';

// A dual investment invests one coin of a pair for a fixed term, such as BTC or USDT. At the end, the user gets it back with
// interest, or gets the other coin instead, exchanged at the strike price.

interface CoinAmount {
  coin: string;
  /** Decimal string, rounded to the decimals of its coin. */
  amount: string;
}
interface Investment extends Pick<
  DualProductRecord,
  'base' | 'currency' | 'strike' | 'base_precision' | 'currency_precision'
> {
  dual_type: DualOrderRecord['dual_type'];
  /** In the invested coin. */
  amount: Numeric;
  /** Yields of the whole term as fractions, for payouts in the base coin and in the quote coin. */
  yields: Record<'base' | 'currency', Numeric>;
}

/** Which coin is paid out depends on the price at the end: the base coin below the strike price, the quote coin above it. */
interface PossiblePayouts {
  below: CoinAmount;
  above: CoinAmount;
}

export const possiblePayouts = (investment: Investment): PossiblePayouts => {
  const { dual_type, base, currency, strike, yields, base_precision, currency_precision } = investment;
  const isBase = dual_type === DualCoinType.base;
  // Interest is added before the conversion: 102 USDT buy 2 coins at 51. The other way round it would be slightly less, as each
  // conversion is rounded down to the decimals of its coin.
  const withInterest = (yieldRatio: Numeric) => new SafeDecimal(yieldRatio).plus(1).times(investment.amount);
  const inBase = isBase ? withInterest(yields.base) : withInterest(yields.base).div(strike);
  const inCurrency = isBase ? withInterest(yields.currency).times(strike) : withInterest(yields.currency);
  return {
    below: { coin: base, amount: toDecimalPlaces(inBase, base_precision) },
    above: { coin: currency, amount: toDecimalPlaces(inCurrency, currency_precision) },
  };
};

/** Possible payouts of an amount invested in a product. Its yield, `base_profit` × `profit_cos_ratio`, is the same in both coins. */
export const calculateDCFMReturn = (
  amount: Numeric,
  product: Omit<Investment, 'amount' | 'yields'> &
    Pick<DualProductRecord, 'base_profit' | 'profit_cos_ratio'>,
): PossiblePayouts => {
  const yieldRatio = new SafeDecimal(product.base_profit).times(new SafeDecimal(product.profit_cos_ratio));
  return possiblePayouts({ ...product, amount, yields: { base: yieldRatio, currency: yieldRatio } });
};

/**
 * Invested amount of an order. While an order is being placed, its record lacks the amount. The app then uses the one that it has
 * sent. "NaN" if another device has sent it, or the app was restarted since.
 */
export const orderedAmountOf = (order: DualOrderRecord): string => {
  const { dual_type, base_filled, currency_filled } = order;
  if (isBeingPlaced(order)) return sentAmounts.get(order.client_dual_id) ?? 'NaN';
  return (dual_type === DualCoinType.base ? base_filled : currency_filled) ?? 'NaN';
};

/** Possible payouts of an order. */
export const calculateDCFMReturnForOrder = (order: DualOrderRecord): PossiblePayouts =>
  possiblePayouts({
    ...order,
    amount: orderedAmountOf(order),
    yields: { base: order.base_settle_ratio, currency: order.currency_settle_ratio },
  });

interface Payout extends CoinAmount {
  /** Whether the invested coins were converted to the other coin, at the strike price. */
  isConverted: boolean;
}
/**
 * Payout of an ended order: the coin with an amount is the one paid out. Undefined while the order is being settled, or if the
 * server omits the amounts.
 */
export const payoutOfOrder = (order: DualOrderRecord): Payout | undefined => {
  const { dual_type, base, currency, redeem_state, base_settlement, currency_settlement } = order;
  const isBase = dual_type === DualCoinType.base;
  if (redeem_state === DualOrderRedeemState.REDEEMED) {
    // An early redemption pays out the invested coin.
    const amount = isBase ? order.redeem_base_amount : order.redeem_currency_amount;
    if (!isNonZero(amount)) return undefined;
    return { coin: isBase ? base : currency, amount: String(amount), isConverted: false };
  }
  if (isNonZero(base_settlement))
    return { coin: base, amount: String(base_settlement), isConverted: !isBase };
  if (isNonZero(currency_settlement))
    return { coin: currency, amount: String(currency_settlement), isConverted: isBase };
  return undefined;
};

/** Whether both payouts are reported as 0: the order is still being settled. Omitted amounts don't count, as they are unknown. */
export const isPayoutPending = ({ base_settlement, currency_settlement }: DualOrderRecord): boolean =>
  [base_settlement, currency_settlement].every((amount) => isNumber(amount) && !isNonZero(amount));

/**
 * Profit of an order, in the invested coin. Undefined if unknown. Converted coins are valued at the settlement price: if 100 USDT
 * became 2 coins that are worth 40 USDT each at the end, the profit is -20 USDT.
 */
export const profitOfOrder = (order: DualOrderRecord): SafeDecimal | undefined => {
  const payout = payoutOfOrder(order);
  const { dual_type, delivery_price: price } = order;
  if (!payout) return undefined;
  const received = new SafeDecimal(payout.amount);
  if (!payout.isConverted) return received.minus(orderedAmountOf(order));
  if (!isNumber(price) || Number(price) === 0) return undefined;
  const [value, decimals = 8] =
    dual_type === DualCoinType.base
      ? [received.div(price), order.base_precision]
      : [received.times(price), order.currency_precision];
  // Rounded down, so that a loss never looks smaller than it is.
  return value.minus(orderedAmountOf(order)).toDecimalPlaces(decimals, SafeDecimal.ROUND_FLOOR);
};
