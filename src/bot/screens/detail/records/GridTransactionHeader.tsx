import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { areFeesDeducted } from '@/bot/card/botState';
import { gridTotals } from '@/bot/detail/records/gridTotals';
import { readableProfit } from '@/bot/detail/records/readableAmounts';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { tradedAmountText, tradedPriceText } from '@/bot/futuresGrid/records/adjustmentRows';
import { openingOf } from '@/bot/futuresGrid/records/adjustments';
import { pricedPairs } from '@/bot/live/botPrices';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isNewerGrid } from '@/bot/read/newerGrids';
import { coinName } from '@/market/pair/coinName';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { Balances } from './Balances';
import { ProfitAmount } from './ProfitAmount';
import { RecordsHeader } from './RecordsHeader';

/** Calculates the profit of a published bot from live prices. The records of the user's own bots already contain it. */
const useGridWithProfit = (bot: ExchangeOrder): ExchangeOrder => {
  const ownBot = useBotWithProfit(bot.id);
  const prices = useTickerBatch({ symbols: ownBot ? [] : pricedPairs(bot), interval: 1000 });
  return ownBot ?? calcGridOrderProfit(bot, prices.get(bot.symbol)?.latest, prices);
};

/** Amount and price of the initial trade of a futures grid, or of a side of a hedge. Grids without a direction have none. */
const useOpeningRows = (bot: ExchangeOrder, side?: HedgeSide) => {
  const st = useStr();
  const num = useNum();
  const isOwnBot = useBotWithProfit(bot.id) !== undefined;
  const grid = bot.exchangeGridV4FuturesOrder ?? (side && bot.exchangeGridV4FuturesHedgeGridOrder?.[side]);
  // The displayed direction: coin-margined grids trade in the opposite one.
  const { trendForUI: trend, isConditionAndNotTriggered: isWaiting } = grid ?? {};
  const enabled =
    isOwnBot && isWaiting === false && trend !== undefined && trend !== GridFuturesTrend.no_trend;
  const { data: opening } = useQuery({ ...openingOf(bot, side), enabled });
  if (!enabled) return [];
  const isLoading = opening === undefined;
  // The server has omitted the initial trade, or nothing was traded.
  if (!isLoading && !Number(opening?.base_amount)) return [];
  const isSold = trend === GridFuturesTrend.short;
  return [
    {
      title: st(isSold ? 'trade_create_init_sell_base' : 'trade_create_init_buy_base'),
      // The title says whether the coins were bought or sold, so their amount has no sign.
      value: opening ? tradedAmountText(bot, new SafeDecimal(opening.base_amount).abs(), num) : '--',
    },
    {
      title: st(isSold ? 'trade_create_init_sell_avg_price' : 'trade_create_init_buy_base_avg_price'),
      value: opening ? tradedPriceText(bot, opening.avg_price, num) : '--',
    },
  ];
};

/** Total profit and number of the listed trades. `trend`: side of a hedge, if only its trades are listed. */
export const GridTransactionHeader = ({ bot, trend }: { bot: ExchangeOrder; trend?: HedgeSide }) => {
  const st = useStr();
  const num = useNum();
  const { total, coin, today, all, otherProfits } = gridTotals(useGridWithProfit(bot), trend);
  const opening = useOpeningRows(bot, trend);
  const countOf = (count?: number) => (count === undefined ? '--' : num(count));
  return (
    <RecordsHeader
      title={st(isNewerGrid(bot) ? 'grid_transaction_detail_total' : 'grid_pro_grid_profit')}
      note={areFeesDeducted(bot) ? st('grid_transaction_detail_fee_deduct') : undefined}
      total={<ProfitAmount amount={total} coin={coin} />}
      figures={[
        // The record of an ended bot keeps the count of its last day.
        ...(bot.isRunning ? [{ title: st('grid_transaction_today'), value: countOf(today) }] : []),
        { title: st('grid_transaction_history'), value: countOf(all) },
        ...otherProfits.map(({ title, amount }) => ({
          title,
          value: readableProfit(num, amount, bot.quote, { sign: 'auto', coin: coinName(bot.quote) }),
        })),
        ...opening,
      ]}
    >
      {!bot.isPublished && <Balances bot={bot} />}
    </RecordsHeader>
  );
};
