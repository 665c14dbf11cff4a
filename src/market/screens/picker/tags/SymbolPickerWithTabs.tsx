/*
 * Shows one tab for each spot tag that has pairs at the moment, with a warning above the pairs of
 * the tab. The symbol data decides which tabs exist, and the index held here decides which one is
 * open. Picks from the search symbols and from the lists of the tabs end in the same pick
 * function, which gets the caller's params.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';
import { innovativeSymbolTag } from '../../../tags/innovativeSymbols';
import { spotTagConfig, TickerPageTag } from '../../list/tickerTags';
import { DynamicTickerTips } from '../../listing/warning/DynamicTickerTips';
import { PickerTabs } from '../layout/PickerTabs';
import { ItemList } from '../list/ItemList';
import { symbolsOfPage } from '../list/symbolsOfPage';
import { createPick } from '../pages/pickSymbol';
import type { SymbolPickerParams } from '../routes';

/**
 * Menu entries under which the shared warnings are filed. A tag that is missing from the map below
 * looks up its warning under its own key.
 */
const { SpotSnarlow, SpotStockToken, SpotInnovationZone } = MarketMenuNS.MarketMenuId;

/** The entries of the market's menu whose warnings the tags share. */
const warnings = new Map<string, string>([
  [TickerPageTag.meme_recommend, SpotSnarlow],
  [TickerPageTag.us_stocks_token, SpotStockToken],
  [innovativeSymbolTag, SpotInnovationZone],
]);

/** Chooses a spot pair by its tags, and warns of what is special about them. */
export const SymbolPickerWithTabs = (params: Pick<SymbolPickerParams, 'from' | 'onSymbolPickResult'>) => {
  const st = useStr();
  const style = useStyle(styles);
  const data = useSymbolDataV2();
  const [index, setIndex] = useState(0);
  // createPick is passed as an initializer, so it runs once and the same pick function serves the
  // picker until it unmounts.
  const [pick] = useState(createPick);
  // Tags without pairs get no tab, so nobody lands on an empty list. The tag doubles as the tab
  // key, and comes back in renderScene as the page key of the list.
  const tabs = spotTagConfig
    .filter(({ tag }) => symbolsOfPage(tag, data).length > 0)
    .map(({ tag, title }) => ({ key: tag, title: st(title) }));
  return (
    <PickerTabs
      tabs={tabs}
      index={index}
      onIndexChange={setIndex}
      symbols={data.spotSymbolData.symbols}
      onPick={(symbol) => pick(symbol, '', params)}
      renderScene={({ key, ...scene }) => (
        <View style={style.page}>
          <DynamicTickerTips menuId={warnings.get(key) ?? key} />
          <ItemList
            {...scene}
            pageKey={key}
            from={params.from}
            onItemClick={(symbol) => pick(symbol, key, params)}
          />
        </View>
      )}
    />
  );
};

const styles = createStyles(() => ({ page: { flex: 1 } }));
