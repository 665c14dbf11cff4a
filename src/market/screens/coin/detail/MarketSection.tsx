import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { DepthChart } from '@/market/views/orderBook/DepthChart';
import { LatestTrades } from '@/market/views/orderBook/LatestTrades';
import { OrderBookView } from '@/market/views/orderBook/OrderBookView';
import { SectionTabs } from './SectionTabs';

const views = { book: OrderBookView, depth: DepthChart, trades: LatestTrades };

/** What is offered for a pair, and what was traded last. */
export const MarketSection = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const [selected, setSelected] = useState<keyof typeof views>('book');
  const Selected = views[selected];
  return (
    <View>
      <SectionTabs
        tabs={[
          { key: 'book', title: st('coin_market_book') },
          { key: 'depth', title: st('coin_market_depth') },
          { key: 'trades', title: st('word_trades') },
        ]}
        selected={selected}
        onSelect={setSelected}
      />
      <Selected key={symbol.symbol} symbol={symbol} />
    </View>
  );
};
