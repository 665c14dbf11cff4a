import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { WithdrawableProfit } from '@/bot/change/money/fundRequests';
import { ProfitBatchExtractor } from '@/bot/change/money/profitBatch';
import { withdrawableProfits } from '@/bot/change/money/withdrawableProfit';
import { isCoveredByCoins } from '@/bot/futuresGrid/orderMode';
import { runningGridOf } from '@/bot/grid/runningGrid';
import { isPositive } from '@/bot/isPositive';
import { botTypeName } from '@/bot/kinds/kinds';
import { botOrders } from '@/bot/live/botOrders';
import { rateOf } from '@/bot/profit/prices';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { botNameOf } from '@/bot/views/botName';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { receivedAmountOf } from './receivedAmountOf';

const dollar = 'USDT';

/** A bot whose profit can be withdrawn. */
export interface WithdrawableBot extends WithdrawableProfit {
  coin: string;
  name: string;
  /** Distinguishes bots of the same name. */
  details: string;
  /** Amount that the user receives of the profit. `NaN` if unknown. */
  received: string;
  /** The bot is a futures grid that only sells short coins that it holds, so it can't be liquidated. */
  isCoveredByCoins: boolean;
  /** Value in dollars. Undefined without a price. */
  dollarValue?: SafeDecimal;
}

/** Coin of the profit. The server omits it if it is the quote coin. */
const coinOf = ({ withdrawCurrency, quote }: WithdrawableProfit) => withdrawCurrency || quote;

/** Displayed pair. Coin-margined ones are inverted: "USDT.PERP/BTC" is displayed as "BTC/USDT". */
const pairOf = ({ base, quote }: WithdrawableProfit) => {
  const coin = base.replace('.PERP', '');
  return coin === dollar ? `${quote}/${coin}` : `${coin}/${quote}`;
};

/** Lowest and highest price of a grid, without unknown ones. */
const rangeOf = (bot: ExchangeOrder): readonly Numeric[] => {
  const grid = bot.exchangeGridV4FuturesOrder;
  const spot = runningGridOf(bot);
  const limits = grid ? [grid.lowForUI, grid.highForUI] : [spot?.low, spot?.high];
  return limits.flatMap((limit) => (isPositive(limit) ? [limit] : []));
};

/**
 * Whether another bot of the user runs this one, and receives its profit. For example, a copy of a lead trader is a bot that runs
 * one bot for each of the trader's strategies. `copy_bot_order_id` is the id of that copy.
 */
const isPartOfOtherBot = (bot?: ExchangeOrder): boolean => bot?.copy_bot_order_id !== undefined;

/** Returns a function that finds the bot of a profit, as the list of profits contains neither names nor settings. */
const useBotsOfProfits = () => {
  const { data: records, isLoading } = useQuery({
    key: ['grid profits', 'ALL'],
    queryFn: () => ProfitBatchExtractor.getProfitOrderList(),
  });
  const bots = new Map(records?.map((record) => [record.hm_order_id, convertToExchangeOrder(record)]));
  // While the records are loading, bots that the app has shown before are known from `botOrders`.
  const botOf = ({ orderId }: WithdrawableProfit) => bots.get(orderId) ?? botOrders.get(orderId);
  return { botOf, isLoading };
};

/** Bots whose profits can be withdrawn, with their values in dollars. */
export const useWithdrawableBots = () => {
  const st = useStr();
  const num = useNum();
  const list = useQuery(withdrawableProfits);
  const { botOf, isLoading } = useBotsOfProfits();
  const profits = list.data?.filter((profit) => !isPartOfOtherBot(botOf(profit)));
  const coins = new Set(profits?.map(coinOf));
  coins.delete(dollar);
  const prices = useTickerBatch({ symbols: [...coins].map((base) => ({ base, quote: dollar })) });

  const textsOf = (profit: WithdrawableProfit, bot?: ExchangeOrder) => {
    const pair = pairOf(profit);
    const name = bot ? botNameOf(bot) : pair;
    const range = bot ? rangeOf(bot).map((price) => num(price)) : [];
    const details = [st(botTypeName(profit.orderType)), name === pair ? '' : pair, range.join(' – ')];
    return { name, details: details.filter(Boolean).join(' · ') };
  };
  const rows = profits?.map((profit): WithdrawableBot => {
    const bot = botOf(profit);
    const coin = coinOf(profit);
    const rate = rateOf(prices, coin, dollar);
    const futuresGrid = bot?.exchangeGridV4FuturesOrder;
    const received = receivedAmountOf(profit, {
      isLocked: futuresGrid?.locked_order,
      // A copy of another user's bot shares its profit with that user, the leader. A bot whose record is still loading may be one.
      isCopy: bot ? isFollow(bot) : isLoading,
    });
    return {
      ...profit,
      coin,
      ...textsOf(profit, bot),
      received,
      isCoveredByCoins: futuresGrid !== undefined && isCoveredByCoins(futuresGrid),
      dollarValue: rate ? new SafeDecimal(received).times(rate) : undefined,
    };
  });
  return { list, rows, isLoadingBots: isLoading };
};
