import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { isGridRange } from '@/base/trade/gridLines';
import { textByDynamicId } from '@/bot/card/figureTexts';
import { toPairLimits } from '@/bot/create/checks/botLimits';
import { checkGridRequireBalance } from '@/bot/create/checks/gridChecks';
import { translateExchangeError } from '@/bot/errors/createErrors';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { debounceQuery } from '@/network/query/debounceQuery';
import { useQuery } from '@/network/query/useQuery';
import { type GridForm, startPriceOf } from './gridForm';
import { calculateOpenPositionCoinValue as requiredAmountsAtStart } from './spotGrid';

// A spot grid invests one coin of its pair, or both. If it invests both, the user enters the size of each order, and the grid needs
// a certain amount of each coin. The functions below calculate these amounts, and compare them with the user's balance.

interface GridNeeds {
  /**
   * Whether the server accepts the grid. It also accepts some for which the user has too little of one coin, so the app compares
   * the amounts itself: see `processCheckGridBalanceResult`.
   */
  isAccepted: boolean;
  /** Why the server rejects the grid. */
  errMsg: string;
  /** Undefined if the server returns no amounts. */
  needBase?: number;
  needQuote?: number;
}

type BalanceCheckForm = Pick<GridForm, 'symbol' | 'top' | 'bottom' | 'count' | 'invest'>;

/** Checks the balance for a grid that uses both coins, and calculates the required amounts. */
export const checkGridBalance = (
  form: BalanceCheckForm,
  available: { base: Numeric; quote: Numeric },
): ServerQuery<GridNeeds> => {
  const { symbol, top, bottom, count, invest } = form;
  const request = {
    // The exchange's own market.
    market: ExchangeID.VIZEDIR2,
    base: symbol.base,
    quote: symbol.quote,
    top,
    bottom,
    row_cnt: count,
    // With both coins, `invest` is the size of each order.
    per_volume: invest,
    got_base_amount: new SafeDecimal(available.base).toFixed(),
    got_quote_amount: new SafeDecimal(available.quote).toFixed(),
    ...toPairLimits(symbol),
  };
  return {
    key: ['gridBalance', request],
    queryFn: debounceQuery(() =>
      checkGridRequireBalance(request).pipe(
        map(({ enough: isAccepted, errMsg, needBase, needQuote }) =>
          // Every grid needs at least one of the coins, so two zeros mean that the amounts are unknown.
          needBase || needQuote ? { isAccepted, errMsg, needBase, needQuote } : { isAccepted, errMsg },
        ),
      ),
    ),
  };
};

interface AvailableFunds {
  base: Numeric;
  quote: Numeric;
  /** Expected start price, to compare the total value of both coins. */
  price?: Numeric;
}

interface BalanceResult {
  /** Error text if the grid can't start. */
  error?: string;
  /** Tells the user which coin to buy or sell first, as both are needed. */
  tip?: string;
}

const { ROUND_CEIL } = SafeDecimal;

const missingAmount = (need: number, available: Numeric, decimals: number) =>
  new SafeDecimal(need)
    .toDecimalPlaces(decimals, ROUND_CEIL)
    .minus(new SafeDecimal(available).toDecimalPlaces(decimals));

const totalValue = (price: Numeric, baseAmount: Numeric, quoteAmount: Numeric) =>
  new SafeDecimal(price).times(baseAmount).plus(quoteAmount);

/**
 * Compares the required amounts with the balance. Returns an error if the user has too little money in total, and a tip if buying
 * or selling some of the base coin is enough. Returns neither if the grid can start.
 */
export const processCheckGridBalanceResult = (
  check: GridNeeds,
  symbol: ExchangeSymbol,
  { base, quote, price }: AvailableFunds,
): BalanceResult => {
  const { needBase, needQuote } = check;
  if (!check.isAccepted || needBase === undefined || needQuote === undefined)
    return { error: translateExchangeError(check.errMsg, textByDynamicId) ?? $st('grid_balance_refused') };
  // If the total value of both coins is too low, exchanging one for the other doesn't help.
  if (isPositive(price) && totalValue(price, needBase, needQuote).greaterThan(totalValue(price, base, quote)))
    return { error: $st('trade_error_balance_not_enough') };
  const inBase = (amount?: SafeDecimal) =>
    `${amount?.toDecimalPlaces(symbol.amount, ROUND_CEIL).toFixed(symbol.amount) ?? '--'} ${symbol.baseDisplay}`;
  const missingBase = missingAmount(needBase, base, symbol.amount);
  if (missingBase.greaterThan(0))
    return { tip: $st('grid_balance_buy_tip', { amount: inBase(missingBase) }) };
  const missingQuote = missingAmount(needQuote, quote, symbol.precision);
  if (!missingQuote.greaterThan(0)) return {};
  const saleAmount = isPositive(price) ? missingQuote.div(price) : undefined;
  return { tip: $st('grid_balance_sell_tip', { amount: inBase(saleAmount) }) };
};

/** Uses the trigger price for the required amounts, if there is one. The server calculates them at the current price. */
const withAmountsAtStart = (check: GridNeeds, form: GridForm): GridNeeds => {
  const need = requiredAmountsAtStart(form);
  return need ? { ...check, needBase: Number(need.needBase), needQuote: Number(need.needQuote) } : check;
};

/** Required amounts, error and tip for a form that uses both coins. */
export const useRequiredBalance = (form: GridForm) => {
  const { baseAvailable, quoteAvailable, symbol } = form;
  const price = startPriceOf(form);
  const isComplete =
    form.useAllCoins === true && isGridRange(form) && isPositive(form.invest) && isPositive(price);
  // An unknown balance would count as 0, so nothing is checked while it is loading.
  const isReady = isComplete && baseAvailable !== undefined && quoteAvailable !== undefined;
  const available = { base: baseAvailable ?? 0, quote: quoteAvailable ?? 0 };
  const { data, isLoading } = useQuery({ ...checkGridBalance(form, available), enabled: isReady });
  const check = isReady && data ? withAmountsAtStart(data, form) : undefined;
  return {
    needBase: check?.needBase,
    needQuote: check?.needQuote,
    isLoading,
    ...(check && processCheckGridBalanceResult(check, symbol, { ...available, price })),
  };
};
