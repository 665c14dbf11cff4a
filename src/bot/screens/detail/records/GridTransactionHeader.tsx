import { useTranslators } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { coinName } from '@/bot/card/figureTexts';
import { gridTotals } from '@/bot/detail/records/gridTotals';
import { pricedPairs } from '@/trade_api/live/botPrices';
import { useValuedBot } from '@/trade_api/live/valuedBots';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { calcGridOrderProfit } from '@/trade_api/profit/calcGridOrderProfit';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { Gain } from './Gain';
import { RecordsHeader } from './RecordsHeader';

/** A published bot is none of the user's, whose bots are valued already. */
const useValuedGrid = (bot: ExchangeOrder): ExchangeOrder => {
  const own = useValuedBot(bot.id);
  const prices = useTickerBatch({ symbols: own ? [] : pricedPairs(bot), interval: 1000 });
  return own ?? calcGridOrderProfit(bot, prices.get(bot.symbol)?.latest ?? 0, prices);
};

/** What the pairs below have brought together. */
export const GridTransactionHeader = ({ bot, trend }: { bot: ExchangeOrder; trend?: HedgeSide }) => {
  const { $num } = useTranslators();
  const { total, coin, today, all, differences } = gridTotals(useValuedGrid(bot), trend);
  const countOf = (count?: number) => (count === undefined ? '--' : $num(count));
  return (
    <RecordsHeader
      title={$st('grid_pro_grid_profit')}
      note={$st('grid_transaction_detail_fee_deduct')}
      total={<Gain amount={total} coin={coin} />}
      figures={[
        { title: $st('grid_transaction_today'), value: countOf(today) },
        { title: $st('grid_transaction_history'), value: countOf(all) },
        ...differences.map(({ title, amount }) => ({
          title,
          value: $num(amount, { precision: 8, coin: coinName(bot.quote) }),
        })),
      ]}
    />
  );
};
