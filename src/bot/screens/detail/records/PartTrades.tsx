/*
 * Lists the trades of a bot as plain lines instead of cards, page by page through `useRecords`. A
 * padded header with the balances is passed only if the bot has final balances; otherwise there is
 * no header at all, so no empty padding appears above the first trade. Rows use nothing of the
 * bot, just their own record.
 */
import { View } from 'react-native';
import { finalBalancesOf } from '@/bot/detail/balances';
import type { TabProps } from '@/bot/detail/BotDetail';
import { dcaTrades, type Trade } from '@/bot/detail/records/trades';
import { useRecords } from '@/bot/detail/records/useRecords';
import { Balances } from './Balances';
import { RecordList, type RecordProps, recordRow } from './RecordList';
import { TradeLine } from './TradeLine';

const idOf = ({ id }: Trade) => id;
const TradeRow = recordRow(({ record }: RecordProps<Trade>) => (
  <View style={{ paddingHorizontal: 16, paddingVertical: 8 }}>
    <TradeLine trade={record} />
  </View>
));

/** Trades and open orders of recurring purchases, and of conditional and split orders. */
export const PartTrades = ({ bot, isVisible }: TabProps) => (
  <RecordList
    bot={bot}
    pages={useRecords({
      botId: bot.id,
      isVisible,
      name: ['parts'],
      queryFn: (token) => dcaTrades(bot.id, token),
      idOf,
    })}
    Row={TradeRow}
    header={
      finalBalancesOf(bot).length > 0 ? (
        <View style={{ padding: 16 }}>
          <Balances bot={bot} />
        </View>
      ) : undefined
    }
  />
);
