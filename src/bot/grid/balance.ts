import { $st } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { BalanceCheck } from '@/trade_api/forms/gridChecks';

interface Held {
  base: Numeric;
  quote: Numeric;
  price?: Numeric;
}

interface Verdict {
  /** Why the grid can't start. */
  error?: string;
  /** What it has to trade before, since it needs both coins. */
  tip?: string;
}

const { ROUND_CEIL } = SafeDecimal;

const missing = (need: number, held: Numeric, decimals: number) =>
  new SafeDecimal(need)
    .toDecimalPlaces(decimals, ROUND_CEIL)
    .minus(new SafeDecimal(held).toDecimalPlaces(decimals));

/** What the server's check of a grid means for what the user has. A missing base coin is told first. */
export const processCheckGridBalanceResult = (
  check: BalanceCheck,
  symbol: ExchangeSymbol,
  { base, quote, price }: Held,
): Verdict => {
  if (!check.enough) return { error: $st('grid_balance_refused', { reason: check.errMsg || '--' }) };
  const inBase = (amount?: SafeDecimal) =>
    `${amount?.toDecimalPlaces(symbol.amount, ROUND_CEIL).toFixed(symbol.amount) ?? '--'} ${symbol.baseDisplay}`;
  const missingBase = missing(check.needBase, base, symbol.amount);
  if (missingBase.greaterThan(0))
    return { tip: $st('grid_balance_buy_tip', { amount: inBase(missingBase) }) };
  const missingQuote = missing(check.needQuote, quote, symbol.precision);
  if (!missingQuote.greaterThan(0)) return {};
  const sold = new SafeDecimal(price).greaterThan(0) ? missingQuote.div(new SafeDecimal(price)) : undefined;
  return { tip: $st('grid_balance_sell_tip', { amount: inBase(sold) }) };
};
