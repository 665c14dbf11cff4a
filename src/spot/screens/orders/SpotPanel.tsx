import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { NewTabBarItem } from '@/component/tabs/tabView';
import { useStopLimitProCount } from '@/futures/exit/stopLimitPro';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SpotAssets } from '../assets/SpotAssets';
import { OpenSpotOrders } from './OpenSpotOrders';
import { SpotOrderHistory } from './SpotOrderHistory';
import { StopLimitOrders } from './StopLimitOrders';

const tabs = ['open', 'stop', 'history', 'assets'] as const;

/** What stands below the form: the user's orders and coins. */
export const SpotPanel = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const [tab, setTab] = useState<(typeof tabs)[number]>('open');
  const { count } = useStopLimitProCount({ isLogin: true });
  return (
    <View>
      <ScrollView
        horizontal
        role="tablist"
        showsHorizontalScrollIndicator={false}
        style={{ flexGrow: 0, marginHorizontal: -16 }}
        contentContainerStyle={{ gap: 8, paddingHorizontal: 16, paddingVertical: 8 }}
      >
        {tabs.map((name) => (
          <NewTabBarItem
            key={name}
            tabKey={name}
            title={`${st(`spot_orders_${name}`)}${name === 'stop' && count ? ` (${count})` : ''}`}
            selected={name === tab}
            onSelect={() => setTab(name)}
          />
        ))}
      </ScrollView>
      {tab === 'open' && <OpenSpotOrders symbol={symbol} />}
      {tab === 'stop' && <StopLimitOrders status="running" />}
      {tab === 'history' && <SpotOrderHistory symbol={symbol} />}
      {tab === 'assets' && <SpotAssets />}
    </View>
  );
};
