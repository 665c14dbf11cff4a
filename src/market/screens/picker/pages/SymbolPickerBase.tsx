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
import { StorageUtils } from '@/network/store/StorageUtils';
import { Constants } from '@/platform/build/constants';
import { initialPickerTab } from './initialPickerTab';
import { pickerTabs } from './pickerTabs';
import { createPick } from './pickSymbol';
import { useStockEntry } from './stockEntry';
import { SymbolPickPage } from './SymbolPickPage';

interface Props extends SymbolPickerParams {
  /** Opens the first tab. Set if the page has two pickers, and `tab` belongs to the other one. */
  disableAutoTabFocus?: boolean;
}

const lastTabStorageKey = (pickFutures?: boolean) =>
  pickFutures ? 'KEY_FUTURES_PICKER_TAB' : 'KEY_SPOT_PICKER_TAB';

/** Index of the tab that the user selected last. It is stored on all phones, but only Android phones open it again. */
const readLastTab = (key: string) => (Constants.os === 'android' ? StorageUtils.getString(key) : undefined);

/** Page for selecting a pair of the spot or the futures market. `SymbolPickerParams` explains the parameters. */
export const SymbolPickerBase = ({ disableAutoTabFocus, ...params }: Props) => {
  // `type` is the user's kind of prop trading, which uses the exchange's money. Only some pages offer it.
  const { pickFutures, ignoreCoinMargin, tab, from, type: propTradingKind, enableMaxLeverage } = params;
  const st = useStr();
  const data = useSymbolDataV2();
  const hasFavourites =
    usePagePairs(TickerPageName.PICKS, pickFutures ? 'futures' : 'spot', { onlyUSDT_PERP: ignoreCoinMargin })
      .length > 0;
  const hasStocks = useStockEntry(params);
  const propTradingPairs = propTradingKind
    ? data.futurePSymbolData.symbols.filter((symbol) => MultiRichUtils.isValidSymbol(symbol, propTradingKind))
    : [];
  const hasPropTrading = propTradingPairs.length > 0;
  const tabs = pickerTabs(data, { pickFutures, ignoreCoinMargin, hasStocks, hasPropTrading }, st);
  const [index, setIndex] = useState<number>();
  // Called when the user taps a pair. Kept in the state, as it ignores further taps while the page closes.
  const [pick] = useState(createPick);
  const key = lastTabStorageKey(pickFutures);

  // Set only once, as soon as there are other tabs than the favourites: later updates must not switch the tab.
  if (index === undefined && tabs.length > 1) {
    const keys = tabs.map((pickerTab) => pickerTab.key);
    const stored = readLastTab(key);
    const initialIndex = initialPickerTab({ tabs: keys, tab, pickFutures, hasFavourites, stored });
    setIndex(disableAutoTabFocus ? 0 : initialIndex);
  }
  const currentIndex = index ?? 0;
  const { futurePSymbolData, spotSymbolData } = data;
  // On this tab, the search only finds pairs for prop trading.
  const isPropTrading = tabs[currentIndex]?.key === TickerPageName.FUTURE_PROP_TRADING;
  const futures = ignoreCoinMargin
    ? futurePSymbolData.symbols.filter(({ symbol }) => !isCMOrCoinByCoinSymbol(symbol))
    : futurePSymbolData.symbols;
  const marketPairs = pickFutures ? futures : spotSymbolData.symbols;

  return (
    <PickerTabs
      tabs={tabs}
      index={currentIndex}
      onIndexChange={(next) => {
        setIndex(next);
        StorageUtils.setString(key, String(next));
      }}
      symbols={isPropTrading ? propTradingPairs : marketPairs}
      // Search results can belong to any tab. Only prop trading needs its tab, as it opens another form.
      onPick={(symbol) => pick(symbol, isPropTrading ? TickerPageName.FUTURE_PROP_TRADING : '', params)}
      renderScene={({ key: page, ...scene }) => {
        const list = {
          ...scene,
          from,
          enableMaxLeverage,
          onItemClick: (symbol) => pick(symbol, page, params),
        } satisfies Partial<Parameters<typeof ItemList>[0]>;
        if (page === TickerPageName.FUTURE_PROP_TRADING)
          return <PairList {...list} pairs={propTradingPairs} pageKey={page} isFutures />;
        return page === TickerPageName.PICKS ? (
          <SymbolPickPage {...list} pickFutures={pickFutures} onlyUSDT_PERP={ignoreCoinMargin} />
        ) : (
          <ItemList {...list} pageKey={page} isFutures={pickFutures} />
        );
      }}
    />
  );
};
