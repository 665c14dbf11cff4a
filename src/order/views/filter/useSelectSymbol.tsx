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
  /** The pair of the page. */
  currentSymbol?: string;
}

/** The filter of a list by its pairs: its button for the bar, and what is chosen. */
export const useSelectSymbol = (options: Options = {}) => {
  const { onChange, defaultSymbol = ALL_SYMBOL_ID, filterType = 'all', currentSymbol } = options;
  const st = useStr();
  const [chosen, setChosen] = useState<{ symbol: string; title?: string }>({ symbol: defaultSymbol });
  const choose = () => {
    const close = openSheet(
      <SearchSymbolView
        select={chosen.symbol}
        filterType={filterType}
        tipSymbol={currentSymbol}
        onSelect={(record, title) => {
          setChosen({ symbol: record.symbol, title: record.symbol === ALL_SYMBOL_ID ? undefined : title });
          onChange?.(record);
          close();
        }}
        onClose={() => close()}
      />,
      ['75%'],
    );
  };
  const filterSymbolItem: FilterItem = {
    key: 'symbol',
    title: chosen.title ?? st('filter_symbol_all'),
    onSelect: choose,
  };
  return { filterSymbolItem, symbol: chosen.symbol };
};
