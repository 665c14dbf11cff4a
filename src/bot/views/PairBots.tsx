import { useEffect } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { botTypeName } from '@/bot/kinds/kinds';
import { useBotList } from '@/bot/list/botList';
import { useBotOrder } from '@/bot/live/botOrders';
import { CheckBox } from '@/component/choice/CheckBox';
import { botNameOf } from './botName';

interface RowProps {
  id: string;
  isChosen: boolean;
  onChoose: (isChosen: boolean) => void;
}

const PairBot = ({ id, isChosen, onChoose }: RowProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const bot = useBotOrder(id);
  if (!bot) return null;
  const name = `${st(botTypeName(bot.orderType))} · ${botNameOf(bot)}`;
  return <CheckBox checked={isChosen} onPress={onChoose} label={name} style={style.row} />;
};

interface Props {
  pair: { base: string; quote: string };
  /** Ids of the bots that have orders in this pair. Only these are listed. */
  idsWithOrders: readonly string[];
  /** Ids of the bots whose orders the chart displays. Undefined for all. */
  chosen?: readonly string[];
  onChoose: (ids?: string[]) => void;
}

/** List of the bots that trade a pair, for selecting whose orders the chart displays. */
export const PairBots = ({ pair, idsWithOrders, chosen, onChoose }: Props) => {
  const style = useStyle(styles);
  const { listData, hasMore, error, loadMore } = useBotList({
    status: 'running',
    orderType: 'all',
    // Only the bots of `pair`.
    orderPairType: 'current',
    pair,
  });
  const ids = listData?.filter((id) => idsWithOrders.includes(id)) ?? [];
  const needsMorePages = ids.length < idsWithOrders.length && hasMore && !error;
  useEffect(() => {
    if (needsMorePages) loadMore();
  }, [needsMorePages, loadMore]);
  // The list of bots loads in pages. Bots on missing pages aren't visible yet: they stay as they are if the user selects another.
  const selectableIds = hasMore ? idsWithOrders : ids;
  const currentIds = chosen ?? selectableIds;
  const select = (id: string, isChosen: boolean) => {
    const newSelection = selectableIds.filter((selectableId) =>
      selectableId === id ? isChosen : currentIds.includes(selectableId),
    );
    // `undefined` also includes bots that start later.
    onChoose(newSelection.length === selectableIds.length ? undefined : newSelection);
  };
  return (
    <View style={style.list}>
      {ids.map((id) => (
        <PairBot
          key={id}
          id={id}
          isChosen={currentIds.includes(id)}
          onChoose={(isChosen) => select(id, isChosen)}
        />
      ))}
    </View>
  );
};

const styles = createStyles(() => ({
  list: { paddingStart: 12, paddingBottom: 8 },
  row: { paddingVertical: 10 },
}));
