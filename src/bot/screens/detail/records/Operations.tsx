/*
 * Shows the changes made to a bot as cards, each with the name of the change, its time and the
 * values that belong to it. `Operations` loads the pages and hands them to `RecordList`, which
 * draws them with the memoized `OperationRow`. Names and values are worked out from the record
 * together with the bot.
 */
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { TabProps } from '@/bot/detail/BotDetail';
import { nameOfOperation, type Operation, operations } from '@/bot/detail/records/operations';
import { valuesOfOperation } from '@/bot/detail/records/operationValues';
import { useRecords } from '@/bot/detail/records/useRecords';
import { ParamsList } from '@/component/row/ParamsList';
import { RecordCard } from '@/component/row/RecordCard';
import { RecordList, type RecordProps, recordRow } from './RecordList';

/**
 * The same action can occur many times in a list, so the time is needed to tell its records apart.
 */
const idOfOperation = ({ action, time }: Operation) => `${action}/${time}`;

const OperationRow = recordRow(({ bot, record }: RecordProps<Operation>) => {
  const st = useStr();
  const style = useStyle(styles);
  // `isFollowed` has three states: true and false show a status, while undefined shows none.
  // Testing it for truth alone would hide the skipped changes.
  const { time, isFollowed } = record;
  return (
    <RecordCard
      title={nameOfOperation(record, bot)}
      time={time}
      value={
        isFollowed !== undefined && (
          <Text style={style.status}>
            {st(isFollowed ? 'bot_operation_followed' : 'bot_operation_skipped')}
          </Text>
        )
      }
    >
      <ParamsList data={valuesOfOperation(record, bot)} />
    </RecordCard>
  );
});

/** Changes that the leader has made to a bot. For a copy, each row also shows whether the copy has followed the change. */
export const Operations = ({ bot, isVisible }: TabProps) => (
  <RecordList
    bot={bot}
    pages={useRecords({
      botId: bot.id,
      isPublished: bot.isPublished,
      isVisible,
      name: ['operations'],
      queryFn: (token) => operations(bot, token),
      idOf: idOfOperation,
    })}
    Row={OperationRow}
  />
);

const styles = createStyles((t) => ({ status: { ...font.label, color: t.secondary } }));
