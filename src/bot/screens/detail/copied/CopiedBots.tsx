import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { botTypeName } from '@/bot/kinds/kinds';
import { arbitrages } from '@/bot/list/botTabs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { isOrderType } from '@/bot/read/innerRecords';
import { AddRunningStrategies } from '@/bot/screens/copy/AddRunningStrategySheet';
import { ArbitrageOrderHeader } from '@/bot/views/ArbitrageOrderHeader';
import { LinkRow } from '@/component/row/LinkRow';
import { convertState, isRunningState } from '@/order/orderState';

/**
 * Users can copy a lead trader with all strategies, each of which is a bot. Lists these bots with links, on the page of the
 * leader's own bot as well as on that of a copy.
 */
export const CopiedBots = ({ bot }: { bot: ExchangeOrder }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { group_sub_order_types = [], sub_order_list = [] } = bot.exchangeCopyBotOrder?.group_info ?? {};
  // Bots without a status count as running while the copy runs.
  const hasEnded = (id: string) => {
    const status = sub_order_list.find(({ hm_order_id }) => hm_order_id === id)?.order_status;
    return !(status ? isRunningState(convertState(status, false)) : bot.isRunning);
  };
  const bots = group_sub_order_types
    .flatMap(({ hm_order_id: id, hm_order_type: type }) =>
      id && isOrderType(type) ? [{ id, type, isClosed: hasEnded(id) }] : [],
    )
    .toSorted((a, b) => Number(a.isClosed) - Number(b.isClosed));
  if (!bots.length) return <AddRunningStrategies copy={bot} />;
  const title = st(isFollow(bot) ? 'copy_runs' : 'lead_runs');
  return (
    <View>
      {bots.some(({ type }) => arbitrages.some((kind) => kind === type)) ? (
        // Includes a link to the history of arbitrage bots.
        <ArbitrageOrderHeader title={title} count={bots.length} />
      ) : (
        <Text style={style.title}>{title}</Text>
      )}
      {bots.map(({ id, type, isClosed }) => (
        <LinkRow
          key={id}
          text={st(isClosed ? 'copy_ran_bot' : 'copy_runs_bot', { kind: st(botTypeName(type)), id })}
          onPress={() => navigate('gridProDetail', { orderId: id, orderType: type })}
        />
      ))}
      <AddRunningStrategies copy={bot} />
    </View>
  );
};

const styles = createStyles((t) => ({
  title: { ...font.large, fontWeight: '600', color: t.accent },
}));
