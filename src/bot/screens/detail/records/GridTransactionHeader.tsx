import { useTranslators } from '@/base/texts/numbers';
import { gridOf } from '@/bot/card/faces/spotGrids';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useValuedBot } from '@/trade_api/live/valuedBots';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { Side } from '../../create/hedgeGrid/hedgeRequest';
import { Gain } from './Gain';
import { RecordsHeader } from './RecordsHeader';

/** All that a grid has earned by its pairs, also what was taken out of it or put to work again. */
export const gridTotals = (bot: ExchangeOrder, trend?: Side) => {
  const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
  const side = trend && hedge?.[trend];
  const futures = side ?? bot.exchangeGridV4FuturesOrder;
  const spot = gridOf(bot);
  const { trx_24h, trx_history } = side ?? hedge ?? futures ?? spot ?? {};
  const count = { today: trx_24h, all: trx_history };
  if (futures) return { ...count, coin: bot.quote, total: futures.gridProfitOriginal };
  if (!spot) return { ...count, coin: bot.quote, total: undefined };
  const isInBase = spot.earnCoin === bot.base;
  // In coins it is worth as many as the price says.
  const isKnown = !isInBase || spot.latestPrice > 0;
  const keepsWithdrawn = Boolean(bot.exchangeGridV4Order ?? bot.exchangeGridV5Order);
  const total = new SafeDecimal(spot.gridProfit).plus(keepsWithdrawn ? spot.profitWithdrawn : 0).toNumber();
  return { ...count, coin: isInBase ? bot.baseDisplay : bot.quote, total: isKnown ? total : undefined };
};

/** What the pairs below have brought together. */
export const GridTransactionHeader = ({ bot, trend }: { bot: ExchangeOrder; trend?: Side }) => {
  const { $st, $num } = useTranslators();
  const { total, coin, today, all } = gridTotals(useValuedBot(bot.id) ?? bot, trend);
  const countOf = (count?: number) => (count === undefined ? '--' : $num(count));
  return (
    <RecordsHeader
      title={$st('grid_pro_grid_profit')}
      note={$st('grid_transaction_detail_fee_deduct')}
      total={<Gain amount={total} coin={coin} />}
      figures={[
        { title: $st('grid_transaction_today'), value: countOf(today) },
        { title: $st('grid_transaction_history'), value: countOf(all) },
      ]}
    />
  );
};
