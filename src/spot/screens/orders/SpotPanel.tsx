import { type RouteProp, useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { labelWithCount } from '@/component/tabs/labelWithCount';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useAppPreferences, SetAppPreferences } from '@/order/choices/appPreferences';
import type { TradeTabPages } from '@/order/tradePage';
import { useStopLimitProCount } from '@/spot/orders/stopLimitPro';
import { SpotAssets } from '@/spot/screens/assets/SpotAssets';
import { OpenSpotOrders, type Pairs } from './OpenSpotOrders';
import { SpotOrderHistory } from './SpotOrderHistory';
import { StopLimitOrders } from './StopLimitOrders';

declare module '@/order/tradePage' {
  interface TradePageParams {
    /** Initial tab of the spot orders. */
    initSubTab?: Tab;
    /** Whether open orders of the current pair or of all pairs are listed. */
    pairs?: Pairs;
  }
}

const tabs = ['limitMarket', 'stopLimitPro', 'history', 'assets'] as const;
type Tab = (typeof tabs)[number];

const texts = {
  limitMarket: 'spot_orders_open',
  stopLimitPro: 'spot_orders_stop',
  history: 'word_history',
  assets: 'spot_orders_assets',
} as const;

/** The tab from the page's parameters, or else the list of open orders that was used last. */
const useTabType = () => {
  const { params } = useRoute<RouteProp<TradeTabPages, 'manual'>>();
  const lastTab = useAppPreferences('tradeSpotTab');
  const [current, setCurrent] = useState<{ tab: Tab; params: typeof params }>({
    tab: params?.initSubTab ?? lastTab,
    params,
  });
  // A new object means that the page was opened again.
  if (params !== current.params) setCurrent({ tab: params?.initSubTab ?? current.tab, params });
  const selectTab = (tab: Tab) => {
    setCurrent({ tab, params });
    if (tab === 'limitMarket' || tab === 'stopLimitPro') SetAppPreferences('tradeSpotTab', tab);
  };
  return [current.tab, selectTab, params] as const;
};

/** Orders and balances below the spot form. */
export const SpotPanel = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const [tab, setTab, pageParams] = useTabType();
  // The page shows this panel only to signed-in users.
  const { count } = useStopLimitProCount({ isLogin: true });
  return (
    <View>
      <ChoicePills
        choices={tabs.map((key) => ({
          key,
          title: labelWithCount(st(texts[key]), key === 'stopLimitPro' ? count : 0),
        }))}
        chosen={tab}
        onChoose={setTab}
        style={{ marginHorizontal: -16 }}
      />
      {tab === 'limitMarket' && <OpenSpotOrders symbol={symbol} opened={pageParams} />}
      {tab === 'stopLimitPro' && <StopLimitOrders />}
      {tab === 'history' && <SpotOrderHistory symbol={symbol} />}
      {tab === 'assets' && <SpotAssets />}
    </View>
  );
};
