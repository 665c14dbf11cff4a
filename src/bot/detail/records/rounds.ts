import { map, type Observable } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import {
  type Data,
  toNumberOrZero,
  toOptionalText,
  toRecordList,
  toTimestamp,
} from '@/network/answer/fields';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { valueAtPrice } from '@/network/number/sums';
import { roundsOf } from './exchangeOrders';
import type { RecordPage } from './recordPage';
import { hasTraded, toTrade, type Trade } from './trades';

/**
 * One cycle of a bot that opens a position, changes it by further trades, closes it, and then starts again. Martingale bots and
 * bots that copy signals trade in rounds.
 */
export interface Round {
  /** Identifies the round among those of its coin. */
  round: string;
  base: string;
  quote: string;
  /** Closing time, or start time while running. Milliseconds. */
  time: number;
  /** Time of the first trade. */
  startTime: number;
  isFinished: boolean;
  /** Undefined for bots without leverage. */
  leverage?: number;
  /** Profit in the quote coin. Undefined while running. */
  profit?: string;
  /** Set if the investment was changed during the round. `amount` is negative for withdrawals, undefined if unknown. */
  investmentChange?: { amount?: string };
  /** Orders of the round, if the server returns them. */
  trades: Trade[];
}

/**
 * Value of all sales minus that of all purchases and fees. Everything is in the quote coin: `trade.fee` is already converted, even if
 * the fee was paid in another coin (`feeCoin`). `isFeeDeducted`: selects the trades whose fee counts, by default all.
 */
const profitOfTrades = (
  trades: readonly Trade[],
  isFeeDeducted: (trade: Trade) => boolean = () => true,
): string => {
  if (!trades.length) return 'NaN';
  return trades
    .reduce((sum, trade) => {
      const balance = trade.isBuy ? sum.minus(trade.value) : sum.plus(trade.value);
      return isFeeDeducted(trade) ? balance.minus(trade.fee) : balance;
    }, new SafeDecimal(0))
    .toFixed();
};

/**
 * Profit of a finished round, calculated from its trades.
 *
 * The fee of a purchase can be paid from the bought coins. After a purchase of 1 BTC with a fee of 0.001 BTC, the bot can only sell
 * 0.999 BTC. The value of the sale is lower by the fee then, so it isn't deducted again. Futures martingales buy no coins, so
 * all of their fees are deducted.
 */
const finishedRoundProfit = (trades: readonly Trade[], orderType: string): string => {
  const isPaidFromBoughtCoins = ({ isBuy, feeCoin, quote }: Trade) =>
    isBuy && feeCoin !== quote.toUpperCase() && orderType !== ExchangeOrderType.futures_martingale;
  return profitOfTrades(trades, (trade) => !isPaidFromBoughtCoins(trade));
};

const investmentChangeIn = ({
  adjust_investment,
  adjust_investment_amount,
}: Data): Round['investmentChange'] => {
  const amount = toOptionalText(adjust_investment_amount);
  if (amount && !new SafeDecimal(amount).isZero()) return { amount };
  return adjust_investment ? {} : undefined;
};

/** A finished round of copied signals has any status but "running". One of a martingale always has the status "finished". */
const hasFinished = ({ status }: Data, orderType: string) =>
  orderType === ExchangeOrderType.SC ? status !== 'running' : status === 'finished';

const toRound = (round: Data, orderType: string): Round => {
  const { base, quote } = round;
  const orders = toRecordList(round.exchange_orders ?? round.alert_orders);
  // Orders of signals omit their pair.
  const trades = orders.map((order) => toTrade({ base, quote, ...order }));
  const isFinished = hasFinished(round, orderType);
  const startTime = toTimestamp(round.start_time) || (trades[0]?.time ?? Number.NaN);
  return {
    round: toOptionalText(round.round) ?? '',
    base: toOptionalText(base) ?? '',
    quote: toOptionalText(quote) ?? '',
    time: isFinished ? toTimestamp(round.finish_time) : startTime,
    startTime,
    isFinished,
    leverage: toNumberOrZero(round.nominal_leverage) || undefined,
    profit: isFinished ? (toOptionalText(round.profit) ?? finishedRoundProfit(trades, orderType)) : undefined,
    investmentChange: investmentChangeIn(round),
    trades,
  };
};

/** Current profit of a running round after fees, with its remaining coins valued at `price`. `NaN` if unknown. */
export const currentRoundProfit = (
  { trades }: Pick<Round, 'trades'>,
  price: Numeric | undefined,
): SafeDecimal => {
  const remainingAmount = trades.reduce(
    (sum, { isBuy, amount }) => (isBuy ? sum.plus(amount) : sum.minus(amount)),
    new SafeDecimal(0),
  );
  // `remainingAmount` still includes coins that were paid as fees, so all fees have to be deducted.
  return valueAtPrice(remainingAmount, orNaN(price)).plus(profitOfTrades(trades));
};

/** Trades of a round, and the open order that will close it: a sale for longs, a purchase for shorts. */
export const relevantTrades = ({ trades, isFinished }: Round): Trade[] => {
  const startedWithPurchase = trades.find(hasTraded)?.isBuy ?? true;
  const isClosingOrder = ({ isOpen, isBuy }: Trade) => !isFinished && isOpen && isBuy !== startedWithPurchase;
  return trades.filter((trade) => hasTraded(trade) || isClosingOrder(trade));
};

/** Rounds of a martingale or of copied signals, latest first. `base`: selects one coin. */
export const rounds = (
  { id, orderType }: Pick<ExchangeOrder, 'id' | 'orderType'>,
  pageToken?: string,
  base?: string,
): Observable<RecordPage<Round>> =>
  roundsOf(orderType, { orderId: id, pageToken, base }, (round) => toRound(round, orderType)).pipe(
    map(({ pairedOrderList: records, nextPageToken: next }) => ({ records, next })),
  );

type RoundsBot = Pick<
  ExchangeOrder,
  'id' | 'orderType' | 'isRunning' | 'closeTimestamp' | 'exchangeMTGOrder'
>;

/** Marks the running round of an ended bot as finished. Coins that the user has kept count at their closing price. */
const endedWithBot = (round: Round, { isRunning, closeTimestamp, exchangeMTGOrder }: RoundsBot): Round => {
  if (round.isFinished || isRunning) return round;
  const price = exchangeMTGOrder?.coins.find(({ base }) => base === round.base)?.closePrice;
  const profit = currentRoundProfit(round, price).toFixed();
  return { ...round, isFinished: true, time: closeTimestamp || round.time, profit };
};

/** Like `rounds`, for display: without rounds of futures martingales that have no orders. */
export const listedRounds = (bot: RoundsBot, ...params: [pageToken?: string, base?: string]) =>
  rounds(bot, ...params).pipe(
    map(({ records, next }) => ({
      next,
      records: records
        .filter(({ trades }) => trades.length > 0 || bot.orderType !== ExchangeOrderType.futures_martingale)
        .map((round) => endedWithBot(round, bot)),
    })),
  );

/** Total profit and number of the finished rounds. */
export const roundTotals = ({
  isRunning,
  exchangeMTGFuturesOrder,
  exchangeMTGOrder,
  exchangeSCOrder,
}: ExchangeOrder) => ({
  profit: (exchangeMTGFuturesOrder ?? exchangeMTGOrder ?? exchangeSCOrder)?.profit,
  /**
   * Trades within the last 24 hours. Only known for running futures martingales: the record of an ended one keeps the count of
   * its last day.
   */
  tradesInLastDay: isRunning ? exchangeMTGFuturesOrder?.trx_24h : undefined,
  /** Undefined for copied signals. */
  count: exchangeMTGFuturesOrder?.round_count ?? exchangeMTGOrder?.roundCount,
  /** Average number of rounds, for futures martingales. */
  roundsPerDay: exchangeMTGFuturesOrder?.averageDailyRounds,
});
