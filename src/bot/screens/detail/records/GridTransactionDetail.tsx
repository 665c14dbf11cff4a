import { useState } from 'react';
import { View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { ExchangeOrderType, GridFuturesTrend } from '@/base/trade/orderTypes';
import type { TabProps } from '@/bot/detail/BotDetail';
import { idOfPair, tradePairs } from '@/bot/detail/records/trades';
import { useRecords } from '@/bot/detail/records/useRecords';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { GridSpreadCardView } from './GridSpreadCardView';
import { GridTransactionHeader } from './GridTransactionHeader';
import { RecordList } from './RecordList';

const { long, short } = GridFuturesTrend;

/** What a grid has bought and sold, each sale with its purchase; of a hedge, one side at a time. */
export const GridTransactionDetail = ({ bot, isVisible }: TabProps) => {
  const { $st } = useTranslators();
  const isHedge = bot.orderType === ExchangeOrderType.gridV4FuturesHedgeGrid;
  const [side, setSide] = useState<typeof long | typeof short>(long);
  const trend = isHedge ? side : undefined;
  const pages = useRecords({
    botId: bot.id,
    isVisible,
    name: ['trades', trend],
    ask: (token) => tradePairs(bot, token, trend),
    idOf: idOfPair,
  });
  return (
    <View style={{ flex: 1 }}>
      {isHedge && (
        <ChoicePills
          choices={[
            { key: long, title: $st('hedge_grid_add_bot_long') },
            { key: short, title: $st('hedge_grid_add_bot_short') },
          ]}
          chosen={side}
          onChoose={setSide}
        />
      )}
      <RecordList
        bot={bot}
        pages={pages}
        Row={GridSpreadCardView}
        header={<GridTransactionHeader bot={bot} trend={trend} />}
      />
    </View>
  );
};
