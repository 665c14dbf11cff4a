import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { openSheet } from '@/component/sheet/appSheet';
import type { FilterItem } from './FilterBarView';
import { ALL_SYMBOL_ID, type FilterSymbol, type FilterSymbolType } from './filterSymbols';
import { SearchSymbolView } from './SearchSymbolView';

interface Options {
  onChange?: (symbol: FilterSymbol) => void;
  defaultSymbol?: string;
  filterType?: FilterSymbolType;
  /** Current pair of the page. The selection lists it first. */
  currentSymbol?: string;
}

/** Filter by pair: its button for the filter bar, and the selected pair or the id of a group of pairs (see `pairOfFilter`). */
export const useSelectSymbol = (options: Options = {}) => {
  const { onChange, defaultSymbol = ALL_SYMBOL_ID, filterType = 'all', currentSymbol } = options;
  const st = useStr();
  const [selected, setSelected] = useState<{ symbol: string; title?: string }>({ symbol: defaultSymbol });
  const openSelection = () => {
    const close = openSheet(
      <SearchSymbolView
        select={selected.symbol}
        filterType={filterType}
        tipSymbol={currentSymbol}
        onSelect={(pair, title) => {
          setSelected({ symbol: pair.symbol, title: pair.symbol === ALL_SYMBOL_ID ? undefined : title });
          onChange?.(pair);
          close();
        }}
        onClose={() => close()}
      />,
      { scrollingHeight: '75%' },
    );
  };
  const filterSymbolItem: FilterItem = {
    key: 'symbol',
    title: selected.title ?? st('filter_symbol_all'),
    onSelect: openSelection,
  };
  return { filterSymbolItem, symbol: selected.symbol };
};
