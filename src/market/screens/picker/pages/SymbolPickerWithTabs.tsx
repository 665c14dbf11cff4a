import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { spotTagConfig, tagAll, TickerPageTag } from '@/market/screens/list/tickerTags';
import { DynamicTickerTips } from '@/market/screens/listing/warning/DynamicTickerTips';
import { PickerTabs } from '@/market/screens/picker/layout/PickerTabs';
import { PairList } from '@/market/screens/picker/list/PairList';
import { symbolsOfPage } from '@/market/screens/picker/list/symbolsOfPage';
import type { SymbolPickerParams } from '@/market/screens/picker/routes';
import { innovativeSymbolTag } from '@/market/tags/innovativeSymbols';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';
import { createPick } from './pickSymbol';

const { SpotSnarlow, SpotStockToken, SpotInnovationZone } = MarketMenuNS.MarketMenuId;

/** Menu entries with the warnings for tags. */
const warnings = new Map<string, string>([
  [TickerPageTag.meme_recommend, SpotSnarlow],
  [TickerPageTag.us_stocks_token, SpotStockToken],
  [innovativeSymbolTag, SpotInnovationZone],
]);

interface Props extends Pick<SymbolPickerParams, 'from' | 'onSymbolPickResult'> {
  /** Filters the pairs that can be selected. */
  isListed?: (symbol: ExchangeSymbol) => boolean;
}

/** Page for selecting a spot pair by tag. Shows warnings for special tags. */
export const SymbolPickerWithTabs = ({ isListed = Boolean, ...params }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const data = useSymbolDataV2();
  const [index, setIndex] = useState(0);
  const [pick] = useState(createPick);
  const tabs = spotTagConfig
    .filter(({ tag }) => symbolsOfPage(tag, data).some(isListed))
    .map(({ tag, title }) => ({ key: tag, title: st(title) }));
  return (
    <PickerTabs
      tabs={tabs}
      index={index}
      onIndexChange={setIndex}
      symbols={symbolsOfPage(tagAll, data).filter(isListed)}
      onPick={(symbol) => pick(symbol, '', params)}
      renderScene={({ key, ...scene }) => (
        <View style={style.page}>
          <DynamicTickerTips menuId={warnings.get(key) ?? key} />
          <PairList
            {...scene}
            pageKey={key}
            pairs={symbolsOfPage(key, data).filter(isListed)}
            from={params.from}
            onItemClick={(symbol) => pick(symbol, key, params)}
          />
        </View>
      )}
    />
  );
};

const styles = createStyles(() => ({ page: { flex: 1 } }));
