import { Text } from 'react-native';
import { map } from 'rxjs';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { TabProps } from '@/bot/detail/BotDetail';
import { toPage } from '@/bot/detail/records/recordPage';
import { useRecords } from '@/bot/detail/records/useRecords';
import { getCopyBotOrderOperationList } from '@/trade_api/bots/botRecords';
import { type Data, numberOf, textOf } from '@/trade_api/orders/fields';
import { given } from '@/trade_api/requests';
import { RecordCard } from '@/component/list/RecordCard';
import { RecordList, type RecordProps, recordRow } from './RecordList';

const toOperation = (data: Data) => ({
  action: textOf(data.action) ?? '',
  time: numberOf(data.create_time),
  isDone: data.status === 'success',
});
type Operation = ReturnType<typeof toOperation>;
const idOfOperation = ({ action, time }: Operation) => `${action}/${time}`;

/** What leaders do to their bots, as far as copies go along. */
const names: Partial<Record<string, PlainMessageId>> = {
  adjust_params: 'bot_operation_range',
  trigger_price: 'bot_operation_stops',
  pause: 'bot_operation_pause',
  resume: 'bot_operation_resume',
  update_portfolio: 'bot_operation_coins',
};

const OperationRow = recordRow(({ record }: RecordProps<Operation>) => {
  const st = useStr();
  const style = useStyle(styles);
  const { action, time, isDone } = record;
  return (
    <RecordCard
      title={st(names[action] ?? 'bot_operation_settings')}
      time={time}
      value={
        <Text style={style.status}>{st(isDone ? 'bot_operation_followed' : 'bot_operation_skipped')}</Text>
      }
    />
  );
});

/** What the leader of a copied bot has changed, and whether the copy went along. */
export const Operations = ({ bot, isVisible }: TabProps) => (
  <RecordList
    bot={bot}
    pages={useRecords({
      botId: bot.id,
      isVisible,
      name: ['operations'],
      ask: (page_token) =>
        getCopyBotOrderOperationList({
          orderId: bot.id,
          orderType: bot.orderType,
          ...given({ page_token }),
        }).pipe(map(toPage(toOperation))),
      idOf: idOfOperation,
    })}
    Row={OperationRow}
  />
);

const styles = createStyles((t) => ({ status: { fontSize: 12, lineHeight: 16, color: t.secondary } }));
