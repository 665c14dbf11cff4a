import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { WithdrawableProfit } from '@/bot/change/botActions';
import { ProfitBatchExtractor } from '@/bot/change/money/profitBatch';
import { withdrawableProfits, withdrawalAmount } from '@/bot/change/money/withdrawableProfit';
import { isHedged } from '@/bot/futuresGrid/orderMode';
import { runningGridOf } from '@/bot/grid/runningGrid';
import { isPositive } from '@/bot/isPositive';
import { botTypeName } from '@/bot/kinds/kinds';
import { botOrders } from '@/bot/live/botOrders';
import { splitLockedProfit } from '@/bot/profit/lockedProfit';
import { rateOf } from '@/bot/profit/prices';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { botNameOf } from '@/bot/views/botName';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';

const dollar = 'USDT';

/** A bot whose profit can be withdrawn. */
export interface WithdrawableBot extends WithdrawableProfit {
  coin: string;
  name: string;
  /** Distinguishes bots of the same name. */
  details: string;
  /** Amount that the user receives, after the shares of the leader or of other recipients. */
  received: string;
  /** The bot is a futures grid that can't be liquidated. */
  isHedged: boolean;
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
 * Amount that the user receives. Locked grids give fixed shares to charity and the platform. For copies, the result is `NaN`
 * while the leader's share is unknown.
 */
export const receivedAmountOf = (
  { maxAmount, shareRatio }: Pick<WithdrawableProfit, 'maxAmount' | 'shareRatio'>,
  { isLocked = false, isCopy = false } = {},
): string => {
  // `shareRatio` is a text: empty if unknown, but "0" for a leader without a share.
  const leaderShare = shareRatio || (isCopy ? Number.NaN : 0);
  return withdrawalAmount(
    isLocked ? splitLockedProfit(maxAmount).user : new SafeDecimal(1).minus(leaderShare).times(maxAmount),
  );
};

/** Returns a function that finds the bot of a profit: the list of profits contains neither names nor settings. */
const useBotsOfProfits = () => {
  const { data: records, isLoading } = useQuery({
    key: ['grid profits', 'ALL'],
    queryFn: () => ProfitBatchExtractor.getProfitOrderList(),
  });
  const bots = new Map(records?.map((record) => [record.hm_order_id, convertToExchangeOrder(record)]));
  const botOf = ({ orderId }: WithdrawableProfit) => bots.get(orderId) ?? botOrders.get(orderId);
  return { botOf, isLoading };
};

/** Bots whose profits can be withdrawn, with their values in dollars. */
export const useWithdrawableBots = () => {
  const st = useStr();
  const num = useNum();
  const list = useQuery(withdrawableProfits);
  const { botOf, isLoading } = useBotsOfProfits();
  // Some bots belong to another one, whose id is `copy_bot_order_id`: a copy bot, or a lead bot, which others can copy. Their
  // profits would be paid to that bot instead of the user, so they aren't listed.
  const profits = list.data?.filter((profit) => botOf(profit)?.copy_bot_order_id === undefined);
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
      // A bot whose record is still loading may be a copy, whose leader receives a share.
      isCopy: bot ? isFollow(bot) : isLoading,
    });
    return {
      ...profit,
      coin,
      ...textsOf(profit, bot),
      received,
      isHedged: futuresGrid !== undefined && isHedged(futuresGrid),
      dollarValue: rate ? new SafeDecimal(received).times(rate) : undefined,
    };
  });
  return { list, rows, isLoadingBots: isLoading };
};
