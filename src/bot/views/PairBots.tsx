import { useEffect } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { botKindName } from '@/bot/kinds/kinds';
import { useBotList } from '@/bot/list/botList';
import { useBotOrder } from '@/bot/live/botOrders';
import { CheckBox } from '@/component/choice/CheckBox';
import { nameOfBot } from './botName';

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
  const name = `${st(botKindName(bot.orderType))} · ${nameOfBot(bot)}`;
  return <CheckBox checked={isChosen} onPress={onChoose} label={name} style={style.row} />;
};

interface Props {
  pair: { base: string; quote: string };
  /** The ids of all bots that have orders to draw. */
  drawn: readonly string[];
  /** The bots whose orders are drawn; nothing for all. */
  chosen?: readonly string[];
  onChoose: (ids?: string[]) => void;
}

/** The bots that trade a pair, to choose whose orders its chart draws. */
export const PairBots = ({ pair, drawn, chosen, onChoose }: Props) => {
  const style = useStyle(styles);
  const { listData, hasMore, error, loadMore } = useBotList(
    { status: 'running', orderType: 'all', orderPairType: 'current', pair },
    true,
  );
  const ids = listData?.filter((id) => drawn.includes(id)) ?? [];
  const isPartly = ids.length < drawn.length && hasMore && !error;
  useEffect(() => {
    if (isPartly) loadMore();
  }, [isPartly, loadMore]);
  const shown = chosen ?? ids;
  const choose = (id: string, isChosen: boolean) => {
    const next = ids.filter((one) => (one === id ? isChosen : shown.includes(one)));
    // Bots that start later belong to all.
    onChoose(next.length === ids.length ? undefined : next);
  };
  return (
    <View style={style.list}>
      {ids.map((id) => (
        <PairBot
          key={id}
          id={id}
          isChosen={shown.includes(id)}
          onChoose={(isChosen) => choose(id, isChosen)}
        />
      ))}
    </View>
  );
};

const styles = createStyles(() => ({
  list: { paddingStart: 12, paddingBottom: 8 },
  row: { paddingVertical: 10 },
}));
