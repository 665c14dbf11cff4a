import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { marketListOf } from '@/market/screens/list/marketLists';
import { spotTagConfig, tagAll } from '@/market/screens/list/tickerTags';
import { DynamicTickerTips } from '@/market/screens/listing/warning/DynamicTickerTips';
import { PickerTabs } from '@/market/screens/picker/layout/PickerTabs';
import { PairList } from '@/market/screens/picker/list/PairList';
import type { SymbolPickerParams } from '@/market/screens/picker/routes';
import { createPick } from './pickSymbol';

interface Props extends Pick<SymbolPickerParams, 'from' | 'onSymbolPickResult'> {
  /** Filters the pairs that can be selected. By default, all pairs can. */
  isListed?: (symbol: ExchangeSymbol) => boolean;
}

/** Page for selecting a spot pair by tag. Shows warnings for special tags. */
export const SymbolPickerWithTabs = ({ isListed = Boolean, ...params }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const data = useSymbolDataV2();
  const [index, setIndex] = useState(0);
  // Created once, as it ignores further taps after the first selection.
  const [pick] = useState(createPick);
  const pairsOf = (tag: string) => marketListOf(tag, data).symbols.filter(isListed);
  const tabs = spotTagConfig
    .filter(({ tag }) => pairsOf(tag).length > 0)
    .map(({ tag, title }) => ({ key: tag, title: st(title) }));
  return (
    <PickerTabs
      tabs={tabs}
      index={index}
      onIndexChange={setIndex}
      symbols={pairsOf(tagAll)}
      // Called for search results, which belong to no tab.
      onPick={(symbol) => pick(symbol, '', params)}
      renderScene={({ key, ...scene }) => (
        <View style={style.page}>
          <DynamicTickerTips menuId={spotTagConfig.find(({ tag }) => tag === key)?.menuId ?? key} />
          <PairList
            {...scene}
            pageKey={key}
            pairs={pairsOf(key)}
            from={params.from}
            onItemClick={(symbol) => pick(symbol, key, params)}
          />
        </View>
      )}
    />
  );
};

const styles = createStyles(() => ({ page: { flex: 1 } }));
