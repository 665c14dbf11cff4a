import { isNumber, isSome, toDecimalPlaces } from '@/earn/dual/figures';
import {
  DualCoinType,
  DualOrderRedeemState,
  type DualOrderRecord,
  type DualProductRecord,
  isBeingPlaced,
} from '@/earn/dual/terms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { sentAmounts } from './sentAmounts';

// What comes back of a dual investment.

interface Sum {
  coin: string;
  /** A decimal text, with the decimals of its coin. */
  amount: string;
}
interface Investment extends Pick<
  DualProductRecord,
  'base' | 'currency' | 'strike' | 'base_precision' | 'currency_precision'
> {
  dual_type: DualOrderRecord['dual_type'];
  /** In the coin that is put in. */
  amount: Numeric;
  /** The yield of the whole term, as a fraction: where it is paid in the base coin, and where in the other one. */
  yields: Record<'base' | 'currency', Numeric>;
}

/** What the price decides between: below the strike price it is the base coin, above it the one that that is priced in. */
interface Ways {
  below: Sum;
  above: Sum;
}

export const settlementPayouts = (investment: Investment): Ways => {
  const { dual_type, base, currency, strike, yields, base_precision, currency_precision } = investment;
  const isBase = dual_type === DualCoinType.base;
  // The interest is added before coins are exchanged: 102 USDT buy 2 coins at 51, where 1.02 times the coins for 100 USDT are a
  // little less, as each exchange is cut to the decimals of its coin.
  const grown = (share: Numeric) => new SafeDecimal(share).plus(1).times(investment.amount);
  const inBase = isBase ? grown(yields.base) : grown(yields.base).div(strike);
  const inCurrency = isBase ? grown(yields.currency).times(strike) : grown(yields.currency);
  return {
    below: { coin: base, amount: toDecimalPlaces(inBase, base_precision) },
    above: { coin: currency, amount: toDecimalPlaces(inCurrency, currency_precision) },
  };
};

/** What can become of an amount that is put into a product. */
export const calculateDCFMReturn = (
  amount: Numeric,
  product: Omit<Investment, 'amount' | 'yields'> &
    Pick<DualProductRecord, 'base_profit' | 'profit_cos_ratio'>,
): Ways => {
  const share = new SafeDecimal(product.base_profit).times(new SafeDecimal(product.profit_cos_ratio));
  return settlementPayouts({ ...product, amount, yields: { base: share, currency: share } });
};

/** All that was put in. */
export const investedIn = (order: DualOrderRecord): string => {
  const { dual_type, base_filled, currency_filled } = order;
  if (isBeingPlaced(order)) return sentAmounts.get(order.client_dual_id) ?? 'NaN';
  return (dual_type === DualCoinType.base ? base_filled : currency_filled) ?? 'NaN';
};

/** What can become of an order. */
export const calculateDCFMReturnForOrder = (order: DualOrderRecord): Ways =>
  settlementPayouts({
    ...order,
    amount: investedIn(order),
    yields: { base: order.base_settle_ratio, currency: order.currency_settle_ratio },
  });

interface Outcome extends Sum {
  /** It has bought or sold at the strike price. */
  isExchanged: boolean;
}
/** What has come back. Which coin that is tells the outcome, never a price; without any it is still being settled. */
export const outcomeOf = (order: DualOrderRecord): Outcome | undefined => {
  const { dual_type, base, currency, redeem_state, base_settlement, currency_settlement } = order;
  const isBase = dual_type === DualCoinType.base;
  if (redeem_state === DualOrderRedeemState.REDEEMED) {
    const back = isBase ? order.redeem_base_amount : order.redeem_currency_amount;
    return isSome(back)
      ? { coin: isBase ? base : currency, amount: String(back), isExchanged: false }
      : undefined;
  }
  if (isSome(base_settlement)) return { coin: base, amount: String(base_settlement), isExchanged: !isBase };
  if (isSome(currency_settlement))
    return { coin: currency, amount: String(currency_settlement), isExchanged: isBase };
  return undefined;
};

/** What has come back is told as nothing yet. A server that leaves it out may know it all the same. */
export const isOutcomeToCome = ({ base_settlement, currency_settlement }: DualOrderRecord): boolean =>
  [base_settlement, currency_settlement].every((sum) => isNumber(sum) && !isSome(sum));

/**
 * What an order has gained, in the coin that was put in. Coins that it has bought or sold count at the market's price at its
 * end: 2.04 coins at 40 for 100 USDT are a loss. Nothing where that isn't known.
 */
export const gainOf = (order: DualOrderRecord): SafeDecimal | undefined => {
  const outcome = outcomeOf(order);
  const { dual_type, delivery_price: price } = order;
  if (!outcome) return undefined;
  const back = new SafeDecimal(outcome.amount);
  if (!outcome.isExchanged) return back.minus(investedIn(order));
  if (!isNumber(price) || Number(price) === 0) return undefined;
  return (dual_type === DualCoinType.base ? back.div(price) : back.times(price)).minus(investedIn(order));
};
