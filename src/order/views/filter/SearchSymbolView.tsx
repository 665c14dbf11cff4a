import { useState } from 'react';
import { FlatList } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { SearchField } from '@/component/form/SearchField';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { CheckItemView } from '@/component/sheet/CheckItemSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import {
  ALL_FUTURE_SYMBOL_DATA,
  ALL_SPOT_SYMBOL_DATA,
  ALL_SYMBOL_DATA,
  type FilterSymbol,
  type FilterSymbolType,
  useSymbolDisplayName,
} from './filterSymbols';

interface Props {
  /** Id of the selected pair. */
  select: string;
  filterType: FilterSymbolType;
  /** Omits the entries for all pairs, all spot pairs and all futures. */
  onlyPairs?: boolean;
  /** Shows the market of each pair, and lists perpetuals below the spot pair with the same coins. */
  showsMarket?: boolean;
  /** Current pair of the page, listed first. */
  tipSymbol?: string;
  onSelect: (symbol: FilterSymbol, title: string) => void;
  onClose: () => void;
}

const usePairs = (filterType: FilterSymbolType): readonly FilterSymbol[] => {
  const { spotSymbolData, futurePSymbolData } = useSymbolAll();
  return [
    ...(filterType === 'future' ? [] : spotSymbolData.symbols),
    ...(filterType === 'spot' ? [] : futurePSymbolData.symbols),
  ];
};

const coinsOf = ({ baseDisplay, quoteDisplay }: FilterSymbol) => `${baseDisplay}/${quoteDisplay}`;

/** Groups pairs of the same coins, across markets. */
const groupByCoins = (pairs: readonly FilterSymbol[]): readonly FilterSymbol[] => {
  const names = [...new Set(pairs.map(coinsOf))];
  const indexByName = new Map(names.map((name, index) => [name, index]));
  const indexOfPair = (pair: FilterSymbol) => indexByName.get(coinsOf(pair)) ?? 0;
  return pairs.toSorted((a, b) => indexOfPair(a) - indexOfPair(b));
};

/** Sheet to select a pair, or an entry for a group of pairs. */
export const SearchSymbolView = (props: Props) => {
  const { select, filterType, onlyPairs = false, showsMarket, tipSymbol, onSelect, onClose } = props;
  const st = useStr();
  const nameOf = useSymbolDisplayName(showsMarket);
  const [text, setText] = useState('');
  const loadedPairs = usePairs(filterType);
  const pairs = showsMarket ? groupByCoins(loadedPairs) : loadedPairs;
  const searchText = text.trim().toUpperCase();
  const marketEntries = filterType === 'all' ? [ALL_SPOT_SYMBOL_DATA, ALL_FUTURE_SYMBOL_DATA] : [];
  const groupEntries = onlyPairs ? [] : [ALL_SYMBOL_DATA, ...marketEntries];
  const currentPair = pairs.filter(({ symbol }) => symbol === tipSymbol);
  const rows = searchText
    ? pairs.filter((pair) => nameOf(pair).toUpperCase().includes(searchText))
    : [...groupEntries, ...currentPair, ...pairs.filter(({ symbol }) => symbol !== tipSymbol)];
  return (
    <SheetFrame title={st('word_pair')} onClose={onClose} isFixed>
      <SearchField
        hint={st('filter_symbol_search')}
        text={text}
        onChange={setText}
        // Hides the cancel button, and sets no focus initially.
        isOpen={false}
        onCancel={onClose}
        style={{ paddingHorizontal: 0 }}
      />
      <FlatList
        role="radiogroup"
        data={rows}
        extraData={select}
        keyExtractor={({ symbol }) => symbol}
        keyboardShouldPersistTaps="handled"
        renderItem={({ item }) => (
          <CheckItemView
            data={{ id: item.symbol, title: nameOf(item) }}
            checked={item.symbol === select}
            onPress={() => onSelect(item, nameOf(item))}
          />
        )}
        ListEmptyComponent={
          <EmptyComponent drawing="search" text={st('filter_symbol_none')} style={{ paddingVertical: 32 }} />
        }
        style={{ flex: 1 }}
      />
    </SheetFrame>
  );
};
