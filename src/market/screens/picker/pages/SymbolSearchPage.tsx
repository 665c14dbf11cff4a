/*
 * Keeps the typed text in state and shows one of two lists below the search field: matching pairs
 * while there is a query, or else recently picked pairs. A deferred copy of the text drives both
 * the search and the choice between the lists. Taps in either list end in `pick`, which updates
 * the shared history before it informs the caller.
 */
import { useDeferredValue, useState } from 'react';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolElement } from '@/market/screens/search/coins/SymbolElement';
import { HistoryItem } from '@/market/screens/search/history/HistoryItem';
import { searchHistory, useSearchHistory } from '@/market/screens/search/history/historyStore';
import { SearchHeader } from '@/market/screens/search/SearchHeader';
import { SearchResultList } from '@/market/screens/search/SearchResultList';
import { useSymbolSearch } from '@/market/screens/search/useSymbolSearch';
import { getSymbolShortNameCoin } from '@/market/tags/getSymbolShortNameCoin';
import { displayNameOf } from '@/market/views/pair/displayCoinsOf';

interface Props {
  /** Pairs in which to search. */
  symbols: readonly ExchangeSymbol[];
  /**
   * Gets the whole pair, not only its name. This page doesn't hold back repeated taps, so each one
   * arrives here.
   */
  onPick: (symbol: ExchangeSymbol) => void;
  onCancel: () => void;
}

/** Search for a pair in a picker. */
export const SymbolSearchPage = ({ symbols, onPick, onCancel }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const isLive = usePageActive();
  const [text, setText] = useState('');
  // Deferred, so that the input field updates first.
  const query = useDeferredValue(text);
  // Takes `query` and not `text`, so that the results and the text given to their list belong to
  // the same input.
  const { results, tokenInfoMap } = useSymbolSearch(query, symbols);
  // Looks up history entries by name. A recent pair that isn't in `symbols` is dropped: if the
  // history has "BTC/USDT" and "SOL/ETH" but the picker offers only the first, one item remains.
  const pairs = new Map(symbols.map((symbol) => [symbol.symbol, symbol]));
  // The history also contains bots, which can't be selected here.
  const recentPairs = useSearchHistory().flatMap(({ symbol, botType }) =>
    botType ? [] : (pairs.get(symbol) ?? []),
  );
  // Stores only the name, without a `botType`, so the entry passes the history filter above and is
  // matched with the current pairs when it is shown again.
  const pick = (symbol: ExchangeSymbol) => {
    searchHistory.add({ symbol: symbol.symbol });
    onPick(symbol);
  };
  // Spaces alone count as no query, so typing " " keeps the history on screen. With an empty
  // history, only the header is left.
  return (
    <View style={style.page}>
      <SearchHeader text={text} onTextChange={setText} onCancel={onCancel} />
      {query.trim() !== '' && (
        <SearchResultList
          text={query}
          results={results}
          keyOf={({ symbol }) => symbol}
          renderResult={(symbol) => (
            <SymbolElement
              symbol={symbol}
              isViewable={isLive}
              // For stock tokens, the name of the stock is shown here.
              address={tokenInfoMap.get(getSymbolShortNameCoin(symbol.symbol))?.short_name}
              onClick={pick}
            />
          )}
        />
      )}
      {query.trim() === '' && recentPairs.length > 0 && (
        <View style={style.history}>
          <Text role="heading" style={style.title}>
            {st('search_history')}
          </Text>
          <View style={style.items}>
            {recentPairs.map((symbol) => (
              <HistoryItem
                key={symbol.symbol}
                itemName={displayNameOf(symbol)}
                onPress={() => pick(symbol)}
              />
            ))}
          </View>
        </View>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  history: { paddingHorizontal: 16 },
  title: { paddingVertical: 12, fontSize: 14, fontWeight: '600', color: t.accent },
  items: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 8, rowGap: 16 },
}));
