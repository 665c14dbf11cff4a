import { View } from 'react-native';
import { type ReactElement, useState } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { DataReportTool } from '@/network/report/DataReportTool';
import { useStr } from '@/base/texts/translate';
import { SectionTabs } from './SectionTabs';
import { MyAssets } from './MyAssets';
import { TradeCoinInfo } from './TradeCoinInfo';

interface DetailTab {
  title: string;
  /** Names the tab, here and in reports. */
  trackKey: string;
  /** What stands under the tabs while this one is chosen. */
  footerComponent: ReactElement;
}

/** What a user holds of a pair's coin, and what there is to know about it. */
export const useMarketDetailTabs = (symbol: ExchangeSymbol) => {
  const st = useStr();
  const [selectedKey, setSelectedKey] = useState('my_assets');
  const assets: DetailTab = {
    title: st('my_assets'),
    trackKey: 'my_assets',
    footerComponent: <MyAssets symbol={symbol} />,
  };
  const coin: DetailTab = {
    title: st('trading_coin_info'),
    trackKey: 'markets_coinInfo_click',
    footerComponent: <TradeCoinInfo symbol={symbol} />,
  };
  const tabs = [assets, coin];
  const selectedTab = tabs.find(({ trackKey }) => trackKey === selectedKey) ?? assets;
  return { tabs, selectedKey, selectedTab, setSelectedKey };
};

/** What belongs to a pair's coin, below its market. */
export const DetailSection = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const { tabs, selectedTab, setSelectedKey } = useMarketDetailTabs(symbol);
  return (
    <View>
      <SectionTabs
        tabs={tabs.map(({ trackKey, title }) => ({ key: trackKey, title }))}
        selected={selectedTab.trackKey}
        onSelect={(key) => {
          DataReportTool.report(key);
          setSelectedKey(key);
        }}
      />
      {selectedTab.footerComponent}
    </View>
  );
};
