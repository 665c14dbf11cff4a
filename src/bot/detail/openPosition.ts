import { $num } from '@/base/texts/numbers';
import type { Figure } from '@/bot/card/BotPresentation';
import { profitFigure } from '@/bot/card/figureTexts';
import type { BotOf } from '@/bot/read/ExchangeOrder';
import { isFuturesCopy, type SmartCopyOrder } from '@/bot/read/smartCopyRecord';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { readableProfit } from './records/readableAmounts';
import { currentRoundProfit, type Round } from './records/rounds';
import { positionOfRound } from './roundLadder';

// Some bots follow the signals of an expert: a signal opens a position in a coin, and a later one closes it. Here, such a bot is
// called a copy, and the time from opening to closing a round.

/** Position that a copy has opened after a signal. */
export interface OpenPosition extends Pick<Round, 'round' | 'base' | 'quote'> {
  /** Negative for short positions. */
  amount: number;
  /** Average price; 0 if unknown. */
  average: number;
  /** Unrealized profit in the quote coin, after fees. */
  profit: number;
  /** Only set for perpetuals, like the fields below. */
  leverage?: number;
  /** In the quote coin. */
  margin?: number;
  /** Liquidation price. Undefined if there is none. */
  liquidation?: number;
}

/** Small profits are shown with more decimals. */
export const positionProfitOf = ({ profit: amount, quote }: OpenPosition, title = ''): Figure => ({
  ...profitFigure(title, amount, quote),
  value: readableProfit($num, amount, quote),
});

type Copy = Pick<SmartCopyOrder, 'coins' | 'market' | 'trade_type'>;

/** Open position in one of the coins of a copy. Negative for shorts, like `qty_short`. */
const amountIn = (copy: Copy, { qty_long, qty_short, currentBaseAmount }: Copy['coins'][number]): number =>
  isFuturesCopy(copy) ? qty_long + qty_short : currentBaseAmount;

/**
 * Coins in which a copy has an open position, but whose latest round isn't among the loaded `rounds`, so that more have to be
 * loaded. A position of unknown amount (`NaN`) counts as open.
 */
export const coinsWithoutRound = (copy: Copy, rounds: readonly Pick<Round, 'base'>[]): string[] =>
  copy.coins
    .filter((coin) => amountIn(copy, coin) !== 0 && !rounds.some(({ base }) => base === coin.base))
    .map(({ base }) => base);

/** The coin of a round in the copy's record. If it isn't listed there, the first coin that isn't a leveraged token. */
const coinOfRound = ({ coins }: SmartCopyOrder, { base }: Round) =>
  coins.find((coin) => coin.base === base) ?? coins.find((coin) => !coin.isLeverage);

/** Position of a copy in the coin of its latest round. Undefined between two rounds. `price`: latest price of this coin. */
export const copiedPosition = (
  { exchangeSCOrder: record, isRunning }: BotOf<'smart_copy'>,
  latest: Round | undefined,
  price?: Numeric,
): OpenPosition | undefined => {
  if (!isRunning || !latest || latest.isFinished) return undefined;
  const { round, base, quote, leverage } = latest;
  const coin = coinOfRound(record, latest);
  const amount = coin ? amountIn(record, coin) : Number.NaN;
  const hasOtherPositions = record.coins.some(
    (entry) => entry !== coin && Math.abs(amountIn(record, entry)) > 0,
  );
  // The record's profit is the sum for all open positions, so it is only right if there is no other one.
  const profit = hasOtherPositions ? currentRoundProfit(latest, price).toNumber() : record.unRealizedProfit;
  const commonFields = { round, base, quote, profit, amount };
  if (!isFuturesCopy(record))
    // Calculated from the trades, not from the investment: the copy may have spent only a part of it, or sold coins again.
    return { ...commonFields, average: amount ? positionOfRound(latest).average : 0 };
  // What the position has cost so far: payments are negative, and receipts, such as those of a short sale, positive.
  const cashFlow = coin ? SafeDecimal.sum(coin.amount_long, coin.amount_short, coin.amount_settle) : 0;
  return {
    ...commonFields,
    average: amount ? new SafeDecimal(cashFlow).negated().div(amount).toNumber() : 0,
    leverage,
    margin: record.currentQuoteAmount,
    liquidation: coin?.maint_price || undefined,
  };
};
