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
type CopiedCoin = Copy['coins'][number];

/** Open position in one of the coins of a copy. Negative for shorts, like `qty_short`. */
const amountIn = (copy: Copy, { qty_long, qty_short, currentBaseAmount }: CopiedCoin): number =>
  isFuturesCopy(copy) ? qty_long + qty_short : currentBaseAmount;

/**
 * Coins in which a copy has an open position, but whose latest round isn't among the loaded `rounds`, so that more have to be
 * loaded. A position of unknown amount (`NaN`) counts as open.
 */
export const coinsWithoutRound = (copy: Copy, rounds: readonly Pick<Round, 'base'>[]): string[] =>
  copy.coins
    .filter((coin) => amountIn(copy, coin) !== 0 && !rounds.some(({ base }) => base === coin.base))
    .map(({ base }) => base);

/** Finds the coin of a round in the copy's record. */
const coinOfRound = ({ coins }: SmartCopyOrder, { base }: Round) => {
  const coinWithSameName = coins.find((coin) => coin.base === base);
  // Rounds can contain another name of the coin (`tradeBase`). It is then assumed to be the main coin: the first that isn't a
  // leveraged token.
  return coinWithSameName ?? coins.find((coin) => !coin.isLeverage);
};

/** Unrealized profit of the position in one coin of a copy. */
const profitIn = (
  copy: SmartCopyOrder,
  coin: CopiedCoin | undefined,
  round: Round,
  price: Numeric | undefined,
): number => {
  const hasOtherPositions = copy.coins.some((other) => other !== coin && Math.abs(amountIn(copy, other)) > 0);
  // The server only sends the sum of all positions. If there are several, the profit is calculated from the trades of this one.
  return hasOtherPositions ? currentRoundProfit(round, price).toNumber() : copy.unRealizedProfit;
};

/**
 * Average price of a perpetual. Payments are negative and receipts positive: 2 coins bought for 200 are an `amount` of 2 and a cash
 * flow of -200, and 2 coins sold for 200 are -2 and 200. The average price is 100 for both. `amount_settle` offsets the results of
 * parts that were closed earlier.
 */
const averageOfPerpetual = (coin: CopiedCoin, amount: number): number => {
  const cashFlow = SafeDecimal.sum(coin.amount_long, coin.amount_short, coin.amount_settle);
  return new SafeDecimal(cashFlow).negated().div(amount).toNumber();
};

/** Position of a copy in the coin of its latest round. Undefined between two rounds. `price`: latest price of this coin. */
export const copiedPosition = (
  { exchangeSCOrder: copy, isRunning }: BotOf<'smart_copy'>,
  latest: Round | undefined,
  price?: Numeric,
): OpenPosition | undefined => {
  if (!isRunning || !latest || latest.isFinished) return undefined;
  const { round, base, quote, leverage } = latest;
  const coin = coinOfRound(copy, latest);
  const amount = coin ? amountIn(copy, coin) : Number.NaN;
  const position = { round, base, quote, amount, profit: profitIn(copy, coin, latest, price) };
  if (!isFuturesCopy(copy))
    // Calculated from the trades, not from the investment: the copy may have spent only a part of it, or sold coins again.
    return { ...position, average: amount ? positionOfRound(latest).average : 0 };
  return {
    ...position,
    average: coin && amount ? averageOfPerpetual(coin, amount) : 0,
    leverage,
    margin: copy.currentQuoteAmount,
    liquidation: coin?.maint_price || undefined,
  };
};
