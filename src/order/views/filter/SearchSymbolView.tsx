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
  /** The chosen one. */
  select: string;
  filterType: FilterSymbolType;
  /** Leaves out the entries that stand for many. */
  onlyPairs?: boolean;
  /** Names the market of each pair, also where that is the spot market, and lists a perpetual below its spot pair. */
  tellsMarket?: boolean;
  /** The pair of the page, which is offered first. */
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

/** Pairs of one name side by side, whichever market each is of. */
const byName = (pairs: readonly FilterSymbol[]): readonly FilterSymbol[] => {
  const names = [...new Set(pairs.map(coinsOf))];
  const places = new Map(names.map((name, place) => [name, place]));
  const placeOf = (pair: FilterSymbol) => places.get(coinsOf(pair)) ?? 0;
  return pairs.toSorted((a, b) => placeOf(a) - placeOf(b));
};

/** All pairs of a kind, and above them the entries that stand for many. */
export const SearchSymbolView = (props: Props) => {
  const { select, filterType, onlyPairs = false, tellsMarket, tipSymbol, onSelect, onClose } = props;
  const st = useStr();
  const nameOf = useSymbolDisplayName(tellsMarket);
  const [text, setText] = useState('');
  const known = usePairs(filterType);
  const pairs = tellsMarket ? byName(known) : known;
  const sought = text.trim().toUpperCase();
  const kinds = filterType === 'all' ? [ALL_SPOT_SYMBOL_DATA, ALL_FUTURE_SYMBOL_DATA] : [];
  const heads = onlyPairs ? [] : [ALL_SYMBOL_DATA, ...kinds];
  const first = pairs.filter(({ symbol }) => symbol === tipSymbol);
  const rows = sought
    ? pairs.filter((pair) => nameOf(pair).toUpperCase().includes(sought))
    : [...heads, ...first, ...pairs.filter(({ symbol }) => symbol !== tipSymbol)];
  return (
    <SheetFrame title={st('word_pair')} onClose={onClose} isFixed>
      <SearchField
        hint={st('filter_symbol_search')}
        text={text}
        onChange={setText}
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
