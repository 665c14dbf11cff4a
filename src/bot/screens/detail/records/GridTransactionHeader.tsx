import { useTranslators } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { gridTotals } from '@/bot/detail/records/gridTotals';
import { useValuedBot } from '@/trade_api/live/valuedBots';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { Side } from '../../create/hedgeGrid/hedgeRequest';
import { Gain } from './Gain';
import { RecordsHeader } from './RecordsHeader';

/** What the pairs below have brought together. */
export const GridTransactionHeader = ({ bot, trend }: { bot: ExchangeOrder; trend?: Side }) => {
  const { $num } = useTranslators();
  const { total, coin, today, all, differences } = gridTotals(useValuedBot(bot.id) ?? bot, trend);
  const countOf = (count?: number) => (count === undefined ? '--' : $num(count));
  return (
    <RecordsHeader
      title={$st('grid_pro_grid_profit')}
      note={$st('grid_transaction_detail_fee_deduct')}
      total={<Gain amount={total} coin={coin} />}
      figures={[
        { title: $st('grid_transaction_today'), value: countOf(today) },
        { title: $st('grid_transaction_history'), value: countOf(all) },
        ...differences.map(({ title, amount }) => ({ title, value: $num(amount, { precision: 8 }) })),
      ]}
    />
  );
};
