/*
 * Builds the tabs below a pair's market and shows the content of the selected one.
 * `useMarketDetailTabs` decides from the pair, the account and the trading hours which tabs there
 * are, and `DetailSection` draws them and passes presses back as the new key. That key both
 * identifies a tab and is sent in reports, so renaming one changes the reports too. The views for
 * perpetuals are loaded on demand.
 */
import { type ReactElement, useState } from 'react';
import { View } from 'react-native';
import { accountInfo } from '@/account/state/accountInfo';
import { DataReportTool } from '@/base/report/DataReportTool';
import { useSlice } from '@/base/store/useSlice';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { lazyView } from '@/component/loading/lazyView';
import { LoadingView } from '@/component/loading/LoadingView';
import { PageTabs } from '@/component/tabs/PageTabs';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { openTrade } from '@/market/screens/coin/openTrade';
import { TradeTimeInfoView } from '@/market/screens/coin/tradeTime/TradeTimeInfoView';
import { useTradingHours } from '@/market/screens/coin/tradeTime/useTradingHours';
import { MyAssets } from './MyAssets';
import { TradeCoinInfo } from './TradeCoinInfo';

interface DetailTab {
  title: string;
  /** Id of the tab, also used in reports. */
  trackKey: string;
  /** Content of the selected tab. */
  footerComponent: ReactElement;
}

/**
 * One element shared by the lazy views below, shown while their code loads.
 */
const fallback = <LoadingView />;
const { View: PerpFuturesInfoView } = lazyView(
  async () => (await import('./PerpFuturesInfoView')).PerpFuturesInfoView,
  { name: 'perpInfo', fallback },
);
const { View: BalancingDetailView } = lazyView(
  async () => (await import('./BalancingDetailView')).BalancingDetailView,
  { name: 'pairBalance', fallback },
);
const { View: PairPositions } = lazyView(
  async () => {
    // The code and its texts load side by side, and the view waits for both, so that it doesn't
    // render without its texts.
    const [positions] = await Promise.all([
      import('@/futures/screens/pairPage/PairPositions'),
      loadTexts('futures'),
    ]);
    return positions.PairPositions;
  },
  { name: 'pairPositions', fallback },
);

/** Tabs with the user's assets in a pair, and with information about it. */
export const useMarketDetailTabs = (symbol: ExchangeSymbol) => {
  const st = useStr();
  // While the flag is undefined, the user counts as having no futures account, which hides the
  // positions tab.
  const hasFuturesAccount = useSlice(accountInfo).isEnableManualAccount === true;
  const hours = useTradingHours(symbol);
  // Compared with `false`, as a pair that leaves `isSpot` undefined must not get the tabs of a
  // perpetual.
  const isPerpetual = symbol.isSpot === false;
  // Holds the key rather than the tab, so that the content is built anew for the current pair.
  const [selectedKey, setSelectedKey] = useState('my_assets');
  const assets: DetailTab = {
    title: st('my_assets'),
    trackKey: 'my_assets',
    footerComponent: <MyAssets symbol={symbol} />,
  };
  const positions: DetailTab = {
    title: st('pair_positions'),
    trackKey: 'my_positions',
    footerComponent: <PairPositions symbol={symbol} onShowAll={() => openTrade(symbol)} />,
  };
  const coin: DetailTab = {
    title: st('trading_coin_info'),
    trackKey: 'markets_coinInfo_click',
    footerComponent: <TradeCoinInfo symbol={symbol} />,
  };
  const contract: DetailTab = {
    title: st('perp_info'),
    trackKey: 'markets_contractInfo_click',
    footerComponent: <PerpFuturesInfoView symbol={symbol} />,
  };
  // The shares of buyers and sellers in the latest trades, not the user's balance.
  const buyersAndSellers: DetailTab = {
    title: st('pair_balance'),
    trackKey: 'pair_balance',
    footerComponent: <BalancingDetailView symbol={symbol} />,
  };
  // The order here is the order on the screen. A spot pair without trading hours has only the
  // assets and coin tabs; a perpetual with a futures account has assets, positions, coin, contract
  // and buyers and sellers. Elements are created for all tabs, but only the selected one is
  // mounted.
  const tabs = [
    assets,
    ...(isPerpetual && hasFuturesAccount ? [positions] : []),
    coin,
    ...(isPerpetual ? [contract, buyersAndSellers] : []),
    ...(hours
      ? [
          {
            title: st('trade_hours'),
            trackKey: 'markets_tradeTime_click',
            footerComponent: <TradeTimeInfoView rule={hours} />,
          },
        ]
      : []),
  ];
  // The selected tab disappears if the pair changes to one without it.
  const selectedTab = tabs.find(({ trackKey }) => trackKey === selectedKey) ?? assets;
  // `selectedKey` can name a tab that this pair lacks, whereas `selectedTab` is always one of
  // `tabs`. The key isn't reset, so the user's choice returns with the next pair that has the tab.
  return { tabs, selectedKey, selectedTab, setSelectedKey };
};

/** Details of a pair, shown below its market. */
export const DetailSection = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const { tabs, selectedTab, setSelectedKey } = useMarketDetailTabs(symbol);
  return (
    <View>
      <PageTabs
        tabs={tabs.map(({ trackKey, title }) => ({ key: trackKey, title }))}
        shown={selectedTab.trackKey}
        onShow={(key) => {
          // Only presses are reported, not the fallback to the assets tab.
          DataReportTool.report(key);
          setSelectedKey(key);
        }}
        style={{ marginHorizontal: -16 }}
      />
      {selectedTab.footerComponent}
    </View>
  );
};
