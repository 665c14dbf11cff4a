import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { ReleasableProfit } from '@/bot/change/botActions';
import { releasableProfits, releasedAmount } from '@/bot/change/money/extractable';
import { ProfitBatchExtractor } from '@/bot/change/money/profitBatch';
import { runningGridOf } from '@/bot/grid/runningGrid';
import { isPositive } from '@/bot/isPositive';
import { botKindName } from '@/bot/kinds/kinds';
import { botOrders } from '@/bot/live/botOrders';
import { splitLockedProfit } from '@/bot/profit/lockedProfit';
import { rateOf } from '@/bot/profit/prices';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { nameOfBot } from '@/bot/views/botName';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';

const dollar = 'USDT';

/** A bot with profit to pay out, as the user knows it. */
export interface Releasable extends ReleasableProfit {
  coin: string;
  name: string;
  /** By which those of the same name are told apart. */
  details: string;
  /** What the user gets of it: the leader of a copied bot takes a part, and others do of a locked grid. */
  arriving: string;
  /** The same in dollars; nothing while a price is missing. */
  worth?: SafeDecimal;
}

const coinOf = ({ withdrawCurrency, quote }: ReleasableProfit) => withdrawCurrency || quote;

/** A coin-margined pair is known by its coin. */
const pairOf = ({ base, quote }: ReleasableProfit) => {
  const coin = base.replace('.PERP', '');
  return coin === dollar ? `${quote}/${coin}` : `${coin}/${quote}`;
};

const rangeOf = (bot: ExchangeOrder): readonly Numeric[] => {
  const grid = bot.exchangeGridV4FuturesOrder;
  const spot = runningGridOf(bot);
  const ends = grid ? [grid.lowForUI, grid.highForUI] : [spot?.low, spot?.high];
  return ends.flatMap((end) => (isPositive(end) ? [end] : []));
};

/**
 * Of a locked grid, its user gets the same part whatever its leader is owed. That of a copy is not a number while nobody tells
 * what its leader gets.
 */
export const arrivingOf = (
  { maxAmount, shareRatio }: Pick<ReleasableProfit, 'maxAmount' | 'shareRatio'>,
  { isLocked = false, isCopy = false } = {},
): string => {
  const part = shareRatio || (isCopy ? Number.NaN : 0);
  return releasedAmount(
    isLocked ? splitLockedProfit(maxAmount).user : new SafeDecimal(1).minus(part).times(maxAmount),
  );
};

/** All bots that have profit to pay out, with its worth in dollars. */
export const useReleasable = () => {
  const st = useStr();
  const num = useNum();
  const list = useQuery(releasableProfits);
  // The list of profits doesn't tell how the bots are called.
  const { data: records, isLoading } = useQuery({
    key: ['grid profits', 'ALL'],
    ask: () => ProfitBatchExtractor.getProfitOrderList(),
  });
  const bots = new Map(records?.map((record) => [record.hm_order_id, convertToExchangeOrder(record)]));
  const coins = new Set(list.data?.map(coinOf));
  coins.delete(dollar);
  const prices = useTickerBatch({ symbols: [...coins].map((base) => ({ base, quote: dollar })) });

  const rows = list.data?.map((profit): Releasable => {
    const bot = bots.get(profit.orderId) ?? botOrders.get(profit.orderId);
    const [pair, coin] = [pairOf(profit), coinOf(profit)];
    const name = bot ? nameOfBot(bot) : pair;
    const range = bot ? rangeOf(bot).map((price) => num(price)) : [];
    const details = [st(botKindName(profit.orderType)), name === pair ? '' : pair, range.join(' – ')];
    const rate = rateOf(prices, coin, dollar);
    const arriving = arrivingOf(profit, {
      isLocked: bot?.exchangeGridV4FuturesOrder?.locked_order,
      // Until it is known what it is, it can be one.
      isCopy: bot ? isFollow(bot) : isLoading,
    });
    return {
      ...profit,
      coin,
      name,
      details: details.filter(Boolean).join(' · '),
      arriving,
      worth: rate ? new SafeDecimal(arriving).times(rate) : undefined,
    };
  });
  return { list, rows };
};
