/*
 * Offers a grid of much traded spot and futures pairs, and adds the chosen ones to the favourites
 * in one request. Candidates from the catalogue are ranked by their tickers on each render, and
 * the selection is derived from that ranking and the pairs the user has deselected. The grid, the
 * count on the button and the request all use this derived list, so they agree. A link below leads
 * to the search instead.
 */
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { finalize } from 'rxjs';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { showErrorToast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { TickerSkeleton } from '@/market/screens/list/row/TickerSkeleton';
import { useTickerSnapshot } from '@/market/screens/list/useTickerSnapshot';
import { hotCandidates, mostTraded } from '@/market/screens/search/hot/hotCoins';
import { displayCoinsOf } from '@/market/views/pair/displayCoinsOf';
import { PairName } from '@/market/views/pair/PairName';
import { Radio } from './edit/Radio';

interface CellProps {
  symbol: ExchangeSymbol;
  isSelected: boolean;
  onPress: () => void;
}

/**
 * Holds no state: the parent decides what is selected. A pair counts as futures only if `isSpot`
 * is exactly false; if it is undefined, the label says spot.
 */
const Cell = ({ symbol, isSelected, onPress }: CellProps) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.half}>
      <TouchableOpacity
        role="checkbox"
        aria-checked={isSelected}
        onPress={onPress}
        style={[style.cell, isSelected && style.selected]}
      >
        <View style={style.names}>
          <PairName {...displayCoinsOf(symbol)} coinStyle={style.coin} />
          <Text style={style.kind}>
            {st(symbol.isSpot === false ? 'market_type_future' : 'market_type_spot')}
          </Text>
        </View>
        <Radio active={isSelected} />
      </TouchableOpacity>
    </View>
  );
};

/**
 * Applied to spot and futures separately, so that neither crowds out the other: at most 8
 * suggestions, or 4 rows of two.
 */
const suggestionsPerMarket = 4;

/** Suggests the most traded pairs to users without favourites. */
export const RecommendFavCoins = ({ focused }: { focused: boolean }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { spot_list, future_list } = hotCandidates(useSymbolDataV2());
  // Covers all candidates, not just the suggestions, because the ranking needs the tickers of
  // pairs that may not make it into the list.
  const tickers = useTickerSnapshot({ symbols: [...spot_list, ...future_list], isActive: focused });
  // All suggestions are selected at first. Stores the pairs that the user has deselected.
  const [deselected, setDeselected] = useState<readonly string[]>([]);
  // True from the press until the request ends, and shown as the loading state of the button.
  const [isAdding, setAdding] = useState(false);
  const suggestions = [
    ...mostTraded(spot_list, tickers, suggestionsPerMarket),
    ...mostTraded(future_list, tickers, suggestionsPerMarket),
  ];
  // Since only deselections are stored, a pair that enters the ranking later starts selected. With
  // 8 suggestions and 2 of them deselected, 6 remain; a deselected pair that drops out of the
  // ranking no longer counts, but is still deselected if it returns. The filter keeps the same
  // objects, which `selected.includes` below relies on.
  const selected = suggestions.filter(({ symbol }) => !deselected.includes(symbol));
  const toggle = (symbol: string) =>
    setDeselected(
      deselected.includes(symbol) ? deselected.filter((other) => other !== symbol) : [...deselected, symbol],
    );
  const add = () => {
    // Has to come before `subscribe`: if the request ended synchronously, a later call would leave
    // the button loading.
    setAdding(true);
    // `finalize` runs after success and failure alike, so after an error the button can be pressed
    // again with the selection intact.
    AccountManager.shared
      .addFavoriteSymbols(selected.map(({ base, quote }) => ({ base, quote })))
      .pipe(finalize(() => setAdding(false)))
      // After a success, the tab shows the favourites instead of this view.
      .subscribe({ error: showErrorToast });
  };
  // Past this point there is at least one suggestion, so the button is disabled only when the user
  // has deselected every one.
  if (!suggestions.length) return <TickerSkeleton />;
  return (
    <ScrollView contentContainerStyle={style.page}>
      <Text role="heading" style={style.title}>
        {st('fav_recommend_title')}
      </Text>
      <View style={style.grid}>
        {suggestions.map((symbol) => (
          <Cell
            key={symbol.symbol}
            symbol={symbol}
            isSelected={selected.includes(symbol)}
            onPress={() => toggle(symbol.symbol)}
          />
        ))}
      </View>
      <VButton
        type={VButtonType.primary}
        text={st('fav_recommend_add', { count: selected.length })}
        disabled={!selected.length}
        loading={isAdding}
        onPress={add}
        block
      />
      <TouchableOpacity
        // `hideKol` leaves out experts.
        onPress={() => navigate('HomeSearchPage', { from: 'market', hideKol: true })}
        style={style.search}
      >
        <Text style={style.searchText}>{st('fav_recommend_search')}</Text>
      </TouchableOpacity>
    </ScrollView>
  );
};

/**
 * Each cell takes half the width including its padding of 4, which leaves 8 between neighbours.
 * The grid's margin of -4 cancels the padding at the outer edges, so cells line up with the
 * button. A `gap` in the grid would not work: two halves plus a gap exceed the full width, and
 * each cell would wrap onto its own row.
 */
const styles = createStyles((t) => ({
  page: { padding: 16, paddingTop: 32 },
  title: { ...font.large, fontWeight: '600', textAlign: 'center', color: t.accent },
  grid: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -4, marginTop: 20, marginBottom: 20 },
  half: { width: '50%', padding: 4 },
  cell: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: corner.card,
    borderWidth: 1,
    borderColor: t.divider,
  },
  selected: { borderColor: t.velkor },
  names: { flex: 1, gap: 2 },
  coin: { ...font.large },
  kind: { ...font.label, color: t.secondary },
  search: { minHeight: 44, marginTop: 8, justifyContent: 'center' },
  searchText: { ...font.body, textAlign: 'center', color: t.secondary },
}));
