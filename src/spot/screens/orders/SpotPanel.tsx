import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { counted } from '@/component/tabs/counted';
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
      <ChoicePills
        choices={tabs.map((key) => ({
          key,
          title: counted(st(`spot_orders_${key}`), key === 'stop' ? count : 0),
        }))}
        chosen={tab}
        onChoose={setTab}
        style={{ marginHorizontal: -16 }}
      />
      {tab === 'open' && <OpenSpotOrders symbol={symbol} />}
      {tab === 'stop' && <StopLimitOrders status="running" />}
      {tab === 'history' && <SpotOrderHistory symbol={symbol} />}
      {tab === 'assets' && <SpotAssets />}
    </View>
  );
};
