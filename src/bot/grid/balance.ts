import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { isGridRange } from '@/base/trade/gridLines';
import { textById } from '@/bot/card/figureTexts';
import { limitsOf } from '@/bot/create/checks/botQuestions';
import { checkGridRequireBalance } from '@/bot/create/checks/gridChecks';
import { causeOf } from '@/bot/errors/createErrors';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { whileTyped } from '@/network/query/whileTyped';
import { type GridForm, openingPrice } from './gridForm';
import { calculateOpenPositionCoinValue } from './spotGrid';

interface GridNeeds {
  enough: boolean;
  errMsg: string;
  /** Nothing where the server has no figures for the request. */
  needBase?: number;
  needQuote?: number;
}

type Asking = Pick<GridForm, 'symbol' | 'top' | 'bottom' | 'count' | 'invest'>;

/** Whether the coins that the user has are enough for a grid that takes both, and which it needs. */
export const checkGridBalance = (
  form: Asking,
  held: { base: Numeric; quote: Numeric },
): Question<GridNeeds> => {
  const { symbol, top, bottom, count, invest } = form;
  const request = {
    market: ExchangeID.VIZEDIR2,
    base: symbol.base,
    quote: symbol.quote,
    top,
    bottom,
    row_cnt: count,
    per_volume: invest,
    got_base_amount: new SafeDecimal(held.base).toFixed(),
    got_quote_amount: new SafeDecimal(held.quote).toFixed(),
    ...limitsOf(symbol),
  };
  return {
    key: ['gridBalance', request],
    ask: whileTyped(() =>
      checkGridRequireBalance(request).pipe(
        map(({ enough, errMsg, needBase, needQuote }) =>
          // Every grid needs one of the coins: with neither, there are no figures.
          needBase || needQuote ? { enough, errMsg, needBase, needQuote } : { enough, errMsg },
        ),
      ),
    ),
  };
};

interface Held {
  base: Numeric;
  quote: Numeric;
  price?: Numeric;
}

interface Verdict {
  /** Why the grid can't start. */
  error?: string;
  /** What its user has to trade before, since it needs both coins. */
  tip?: string;
}

const { ROUND_CEIL } = SafeDecimal;

const missing = (need: number, held: Numeric, decimals: number) =>
  new SafeDecimal(need)
    .toDecimalPlaces(decimals, ROUND_CEIL)
    .minus(new SafeDecimal(held).toDecimalPlaces(decimals));

const worth = (price: Numeric, coins: Numeric, money: Numeric) =>
  new SafeDecimal(price).times(coins).plus(money);

/** What the server's check of a grid means for what the user has. A missing base coin is told first. */
export const processCheckGridBalanceResult = (
  check: GridNeeds,
  symbol: ExchangeSymbol,
  { base, quote, price }: Held,
): Verdict => {
  const { needBase, needQuote } = check;
  if (!check.enough || needBase === undefined || needQuote === undefined)
    return { error: causeOf(check.errMsg, textById) ?? $st('grid_balance_refused') };
  // No trade brings what one doesn't have.
  if (isPositive(price) && worth(price, needBase, needQuote).greaterThan(worth(price, base, quote)))
    return { error: $st('trade_error_balance_not_enough') };
  const inBase = (amount?: SafeDecimal) =>
    `${amount?.toDecimalPlaces(symbol.amount, ROUND_CEIL).toFixed(symbol.amount) ?? '--'} ${symbol.baseDisplay}`;
  const missingBase = missing(needBase, base, symbol.amount);
  if (missingBase.greaterThan(0))
    return { tip: $st('grid_balance_buy_tip', { amount: inBase(missingBase) }) };
  const missingQuote = missing(needQuote, quote, symbol.precision);
  if (!missingQuote.greaterThan(0)) return {};
  const sold = isPositive(price) ? missingQuote.div(price) : undefined;
  return { tip: $st('grid_balance_sell_tip', { amount: inBase(sold) }) };
};

/** What the form sends: the servers count at the price now, but a grid that waits shares out its coins at its trigger. */
const atTheStart = (check: GridNeeds, form: GridForm): GridNeeds => {
  const need = calculateOpenPositionCoinValue(form);
  return need ? { ...check, needBase: Number(need.needBase), needQuote: Number(need.needQuote) } : check;
};

/** For forms that invest both coins: what they need, why they can't start, and what to trade before. */
export const useRequiredBalance = (form: GridForm) => {
  const { baseAvailable, quoteAvailable, symbol } = form;
  const price = openingPrice(form);
  const isGrid = form.useAllCoins && isGridRange(form) && isPositive(form.invest) && isPositive(price);
  // Nobody lacks what isn't known.
  const isReady = isGrid && baseAvailable !== undefined && quoteAvailable !== undefined;
  const held = { base: baseAvailable ?? 0, quote: quoteAvailable ?? 0 };
  const { data, isLoading } = useQuery({ ...checkGridBalance(form, held), enabled: isReady === true });
  const check = isReady && data ? atTheStart(data, form) : undefined;
  return {
    needBase: check?.needBase,
    needQuote: check?.needQuote,
    isLoading,
    ...(check && processCheckGridBalanceResult(check, symbol, { ...held, price })),
  };
};
