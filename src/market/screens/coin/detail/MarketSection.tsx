/*
 * Switches between the views of a pair's market, with only the selected one mounted.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { PageTabs } from '@/component/tabs/PageTabs';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { DepthChart } from '@/market/views/orderBook/DepthChart';
import { LatestTrades } from '@/market/views/orderBook/LatestTrades';
import { OrderBookView } from '@/market/views/orderBook/OrderBookView';

/**
 * The keys also type the selection, so a new view needs an entry here and a tab with the same key
 * below.
 */
const views = { book: OrderBookView, depth: DepthChart, trades: LatestTrades };

/** Order book, depth chart and latest trades of a pair. */
export const MarketSection = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const [selected, setSelected] = useState<keyof typeof views>('book');
  // Capitalised because JSX takes lower-case names for built-in elements. The `key` below remounts
  // the view when the pair changes, so that no state of the previous pair remains.
  const Selected = views[selected];
  return (
    <View>
      <PageTabs
        tabs={[
          { key: 'book', title: st('coin_market_book') },
          { key: 'depth', title: st('coin_market_depth') },
          { key: 'trades', title: st('word_trades') },
        ]}
        shown={selected}
        onShow={setSelected}
        style={{ marginHorizontal: -16 }}
      />
      <Selected key={symbol.symbol} symbol={symbol} />
    </View>
  );
};
