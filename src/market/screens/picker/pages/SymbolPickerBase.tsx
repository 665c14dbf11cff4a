import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { MultiRichUtils } from '@/futures/propTrading/multiRich';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { isCMOrCoinByCoinSymbol } from '@/market/coinMargined/coinMarginedSymbols';
import { TickerPageName } from '@/market/screens/list/TickerPageName';
import { PickerTabs } from '@/market/screens/picker/layout/PickerTabs';
import { ItemList } from '@/market/screens/picker/list/ItemList';
import { PairList } from '@/market/screens/picker/list/PairList';
import { usePagePairs } from '@/market/screens/picker/list/usePagePairs';
import type { SymbolPickerParams } from '@/market/screens/picker/routes';
import { pickerTabs } from './pickerTabs';
import { createPick } from './pickSymbol';
import { useStockEntry } from './stockEntry';
import { SymbolPickPage } from './SymbolPickPage';
import { usePickerTab } from './usePickerTab';

interface Props extends SymbolPickerParams {
  /** Opens the first tab. Set if the page has two pickers, and `tab` belongs to the other one. */
  disableAutoTabFocus?: boolean;
}

/** Page for selecting a pair of the spot or the futures market. `SymbolPickerParams` explains the parameters. */
export const SymbolPickerBase = ({ disableAutoTabFocus, ...params }: Props) => {
  const { pickFutures, from, enableMaxLeverage, tab: requestedTab, type: propTradingKind } = params;
  const onlyUSDT_PERP = params.ignoreCoinMargin;
  const st = useStr();
  const data = useSymbolDataV2();
  const market = pickFutures ? 'futures' : 'spot';
  const favourites = usePagePairs(TickerPageName.PICKS, market, { onlyUSDT_PERP });
  const hasStocks = useStockEntry(params);
  const propTradingPairs = propTradingKind
    ? data.futurePSymbolData.symbols.filter((symbol) => MultiRichUtils.isValidSymbol(symbol, propTradingKind))
    : [];
  const hasPropTrading = propTradingPairs.length > 0;

  const tabs = pickerTabs(data, { pickFutures, onlyUSDT_PERP, hasStocks, hasPropTrading }, st);
  const hasFavourites = favourites.length > 0;
  const { index, selectTab } = usePickerTab(tabs, {
    requestedTab,
    pickFutures,
    hasFavourites,
    disableAutoTabFocus,
  });
  // Called when the user taps a pair. Kept in the state, as it ignores further taps while the page closes.
  const [selectPair] = useState(createPick);

  const { futurePSymbolData, spotSymbolData } = data;
  // On this tab, the search only finds pairs for prop trading.
  const isPropTrading = tabs[index]?.key === TickerPageName.FUTURE_PROP_TRADING;
  const futures = onlyUSDT_PERP
    ? futurePSymbolData.symbols.filter(({ symbol }) => !isCMOrCoinByCoinSymbol(symbol))
    : futurePSymbolData.symbols;
  const marketPairs = pickFutures ? futures : spotSymbolData.symbols;

  return (
    <PickerTabs
      tabs={tabs}
      index={index}
      onIndexChange={selectTab}
      symbols={isPropTrading ? propTradingPairs : marketPairs}
      // Search results can belong to any tab. Only prop trading needs its tab, as it opens another form.
      onPick={(symbol) => selectPair(symbol, isPropTrading ? TickerPageName.FUTURE_PROP_TRADING : '', params)}
      renderScene={({ key: page, ...scene }) => {
        const list = {
          ...scene,
          from,
          enableMaxLeverage,
          onItemClick: (symbol) => selectPair(symbol, page, params),
        } satisfies Partial<Parameters<typeof ItemList>[0]>;
        if (page === TickerPageName.FUTURE_PROP_TRADING)
          return <PairList {...list} pairs={propTradingPairs} pageKey={page} isFutures />;
        return page === TickerPageName.PICKS ? (
          <SymbolPickPage {...list} pickFutures={pickFutures} onlyUSDT_PERP={onlyUSDT_PERP} />
        ) : (
          <ItemList {...list} pageKey={page} isFutures={pickFutures} />
        );
      }}
    />
  );
};
