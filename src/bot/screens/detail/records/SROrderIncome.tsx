import { map, type Observable } from 'rxjs';
import { Text } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { TabProps } from '@/bot/detail/BotDetail';
import type { RecordPage } from '@/bot/detail/records/recordPage';
import { useRecords } from '@/bot/detail/records/useRecords';
import { ParamsList } from '@/component/list/ParamsList';
import { querySROrderRecords } from '@/trade_api/bots/botRecords';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { numberOf, textOf } from '@/trade_api/orders/fields';
import { RecordCard } from '@/component/list/RecordCard';
import { RecordList, type RecordProps, recordRow } from './RecordList';

type Rebalance = ReturnType<typeof read>;
type Answer = ReturnType<typeof querySROrderRecords> extends Observable<infer Page> ? Page : never;
const read = (record: Answer['records'][number]) => ({
  ...record,
  id: textOf(record.recordId) ?? '',
  type: textOf(record.type) ?? '',
  time: numberOf(record.timestamp),
});
const idOf = ({ id }: Rebalance) => id;

const rebalances = (
  { id, orderType, quote }: ExchangeOrder,
  nextPageToken?: string,
): Observable<RecordPage<Rebalance>> =>
  querySROrderRecords({ orderId: id, orderType, quote, nextPageToken }).pipe(
    map((page) => ({ records: page.records.map(read), next: page.nextPageToken })),
  );

const titles = {
  add_position: 'bot_records_added',
  reduce_position: 'bot_records_taken_out',
  modify_portfolio: 'bot_records_coins_changed',
} as const;
const hasTitle = (type: string): type is keyof typeof titles => Object.hasOwn(titles, type);

const SROrderIncomeItem = recordRow(({ bot, record }: RecordProps<Rebalance>) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const { type, time, detail, adjustInvestmentAmount } = record;
  const trades = detail.map(({ side, baseDisplay, amount, averagePrice }) => ({
    title: $st(side === 'buy' ? 'grid_transaction_buy' : 'grid_transaction_sell', { base: baseDisplay }),
    value: $st('bot_records_amount_at', {
      amount: $num(amount, { precision: 8 }),
      price: $num(averagePrice, { precision: 8, coin: bot.quote }),
    }),
  }));
  return (
    <RecordCard title={$st(hasTitle(type) ? titles[type] : 'bot_records_rebalance')} time={time}>
      <ParamsList
        data={[
          {
            title: $st('bot_records_investment'),
            value:
              adjustInvestmentAmount === undefined
                ? undefined
                : $num(adjustInvestmentAmount, { sign: 'always', coin: bot.quote }),
          },
          ...trades,
        ]}
      />
      {!trades.length && <Text style={style.none}>{$st('bot_records_no_trades')}</Text>}
    </RecordCard>
  );
});

/** When a basket was brought back to its shares, and by which trades. */
export const SROrderIncome = ({ bot, isVisible }: TabProps) => (
  <RecordList
    bot={bot}
    pages={useRecords({
      botId: bot.id,
      isVisible,
      name: ['rebalances'],
      ask: (token) => rebalances(bot, token),
      idOf,
    })}
    Row={SROrderIncomeItem}
  />
);

const styles = createStyles((t) => ({
  none: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
