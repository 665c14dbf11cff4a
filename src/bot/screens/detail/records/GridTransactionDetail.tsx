import { use, useState } from 'react';
import { View } from 'react-native';
import type { TabProps } from '@/bot/detail/BotDetail';
import { idOfPair, tradePairs } from '@/bot/detail/records/tradePairs';
import { useRecords } from '@/bot/detail/records/useRecords';
import { firstSideOf } from '@/bot/futuresGrid/hedge/sides';
import { detailOf } from '@/bot/screens/detail/botDetails';
import { HedgeSideChoice } from '@/bot/screens/detail/HedgeSideChoice';
import { GridSpreadCardView } from './GridSpreadCardView';
import { GridTransactionHeader } from './GridTransactionHeader';
import { LatestRowsContext } from './LatestRows';
import { RecordList } from './RecordList';

/** Trade pairs of a grid. Hedges show one side at a time. */
export const GridTransactionDetail = ({ bot, isVisible }: TabProps) => {
  const { hasSides } = detailOf(bot);
  const [side, setSide] = useState(firstSideOf(bot));
  // Undefined for grids that aren't hedges.
  const trend = hasSides ? side : undefined;
  const pages = useRecords({
    botId: bot.id,
    isPublished: bot.isPublished,
    isVisible,
    name: ['trades', trend],
    queryFn: (token) => tradePairs(bot, token, trend),
    idOf: idOfPair,
  });
  // One side of a hedge can end first. Its rows then show missing orders as cancelled instead of pending.
  const hasEnded = trend && bot.exchangeGridV4FuturesHedgeGridOrder?.[trend]?.isRunning === false;
  // On a page with several lists, this one only shows its latest rows, and doesn't fill the page.
  const isEmbedded = use(LatestRowsContext) !== undefined;
  return (
    <View style={!isEmbedded && { flex: 1 }}>
      {hasSides && <HedgeSideChoice side={side} onChoose={setSide} />}
      <RecordList
        bot={hasEnded ? { ...bot, isRunning: false } : bot}
        pages={pages}
        Row={GridSpreadCardView}
        header={<GridTransactionHeader bot={bot} trend={trend} />}
      />
    </View>
  );
};
