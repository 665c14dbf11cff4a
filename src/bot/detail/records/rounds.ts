import { map, type Observable } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { profitOf } from '@/bot/detail/profits';
import { worthOf } from '@/bot/profit/figures';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { type Data, numberOf, recordsOf, textOf, timeOf } from '@/network/answer/fields';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { roundsOf } from './exchangeOrders';
import type { RecordPage } from './recordPage';
import { hasTraded, toTrade, type Trade } from './trades';

/** From the first purchase of a position to its sale. */
export interface Round {
  round: string;
  base: string;
  quote: string;
  /** When it has finished, or began. Milliseconds. */
  time: number;
  /** When its first coins came. */
  startTime: number;
  isFinished: boolean;
  /** What was held, as a multiple of the money under it; nothing for those that borrow nothing. */
  leverage?: number;
  /** In the quote coin; nothing until it has finished. */
  profit?: string;
  /** Money was put in or taken out meanwhile: how much, below 0 where it left; nothing where that isn't told. */
  moved?: { amount?: string };
  /** All of its orders that the server tells. */
  trades: Trade[];
}

/** Coins that were bought are less by a fee in coins, so that only one in money is a cost of its own. */
const costsFee = ({ isBuy, feeCoin, quote }: Trade, buysCoins: boolean) =>
  !buysCoins || !isBuy || feeCoin === quote.toUpperCase();

const earnedBy = (trades: readonly Trade[], buysCoins: boolean): string => {
  if (!trades.length) return 'NaN';
  return trades
    .reduce((sum, trade) => {
      const moved = trade.isBuy ? sum.minus(trade.value) : sum.plus(trade.value);
      return costsFee(trade, buysCoins) ? moved.minus(trade.fee) : moved;
    }, new SafeDecimal(0))
    .toFixed();
};

const movedIn = ({ adjust_investment, adjust_investment_amount }: Data): Round['moved'] => {
  const amount = textOf(adjust_investment_amount);
  if (amount && !new SafeDecimal(amount).isZero()) return { amount };
  return adjust_investment ? {} : undefined;
};

/** Copied signals have several words for one that is over, and martingales for one that goes on. */
const hasFinished = ({ status }: Data, orderType: string) =>
  orderType === ExchangeOrderType.SC ? status !== 'running' : status === 'finished';

const toRound = (round: Data, orderType: string): Round => {
  const { base, quote } = round;
  const orders = recordsOf(round.exchange_orders ?? round.alert_orders);
  // The orders of signals leave out their pair: it stands in the round.
  const trades = orders.map((order) => toTrade({ base, quote, ...order }));
  const isFinished = hasFinished(round, orderType);
  const startTime = timeOf(round.start_time) || (trades[0]?.time ?? Number.NaN);
  return {
    round: textOf(round.round) ?? '',
    base: textOf(base) ?? '',
    quote: textOf(quote) ?? '',
    time: isFinished ? timeOf(round.finish_time) : startTime,
    startTime,
    isFinished,
    leverage: numberOf(round.nominal_leverage) || undefined,
    profit: isFinished
      ? (textOf(round.profit) ?? earnedBy(trades, profitOf(orderType).buysCoins))
      : undefined,
    moved: movedIn(round),
    trades,
  };
};

/**
 * What a running round has gained so far: its sales less its purchases and all fees, and what it still holds at a price. No
 * number while that isn't known.
 */
export const gainSoFar = ({ trades }: Pick<Round, 'trades'>, price: Numeric | undefined): SafeDecimal => {
  const held = trades.reduce(
    (sum, { isBuy, amount }) => (isBuy ? sum.plus(amount) : sum.minus(amount)),
    new SafeDecimal(0),
  );
  // A fee in coins has made less of those that it holds.
  return worthOf(held, orNaN(price)).plus(earnedBy(trades, false));
};

/** What a round has traded, and the order that it waits for to end: a sale, or a purchase where it began with a sale. */
export const toldTrades = ({ trades, isFinished }: Round): Trade[] => {
  const beganWithBuy = trades.find(hasTraded)?.isBuy ?? true;
  const isAwaited = ({ isOpen, isBuy }: Trade) => !isFinished && isOpen && isBuy !== beganWithBuy;
  return trades.filter((trade) => hasTraded(trade) || isAwaited(trade));
};

/** The rounds of a martingale or of copied signals, the latest first; `base` picks one of its coins. */
export const rounds = (
  { id, orderType }: Pick<ExchangeOrder, 'id' | 'orderType'>,
  pageToken?: string,
  base?: string,
): Observable<RecordPage<Round>> =>
  roundsOf(orderType, { orderId: id, pageToken, base }, (round) => toRound(round, orderType)).pipe(
    map(({ pairedOrderList: records, nextPageToken: next }) => ({ records, next })),
  );

/** The same for a list: on futures, one without orders has nothing to tell yet. */
export const listedRounds = (
  bot: Pick<ExchangeOrder, 'id' | 'orderType'>,
  ...asked: [pageToken?: string, base?: string]
) =>
  rounds(bot, ...asked).pipe(
    map(({ records, next }) => ({
      next,
      records: records.filter(
        ({ trades }) => trades.length > 0 || bot.orderType !== ExchangeOrderType.futures_martingale,
      ),
    })),
  );

/** What all finished rounds have brought, and how many there were. */
export const roundTotals = ({
  exchangeMTGFuturesOrder,
  exchangeMTGOrder,
  exchangeSCOrder,
}: ExchangeOrder) => ({
  profit: (exchangeMTGFuturesOrder ?? exchangeMTGOrder ?? exchangeSCOrder)?.profit,
  /** On the spot market nobody tells it. */
  today: exchangeMTGFuturesOrder?.trx_24h,
  count: exchangeMTGFuturesOrder?.round_count ?? exchangeMTGOrder?.roundCount,
  perDay: exchangeMTGFuturesOrder?.averageDailyRounds,
});
