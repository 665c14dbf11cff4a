import { View } from 'react-native';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { DataReportTool } from '@/network/report/DataReportTool';
import { SectionTabs } from './SectionTabs';
import { useMarketDetailTabs } from './useMarketDetailTabs';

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
