/*
 * Shows the stored searches as wrapping buttons under a heading with a bin to clear them. Stored
 * items identify a pair by its symbol, so each is joined with the current pair from the map before
 * it is shown. A press then goes to the strategy callback or the pair callback, depending on the
 * bot type. Removing and clearing go to the shared store, whose hook supplies the items.
 */
import Trash2 from 'lucide-react-native/icons/trash-2';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { AppHapticType, hapticTrigger } from '@/component/toast/hapticTrigger';
import type { ExchangeSymbol, SymbolMap } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import type { GridStrategy } from '@/market/screens/search/strategies/aiStrategies';
import { displayNameOf } from '@/market/views/pair/displayCoinsOf';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { HistoryElement } from './HistoryElement';
import { searchHistory, type SearchHistoryItem, useSearchHistory } from './historyStore';

interface Props {
  symbolMap: SymbolMap;
  onSymbol: (symbol: ExchangeSymbol) => void;
  /** Called with a grid bot that the user had searched for. Without this callback, only pairs are shown. */
  onStrategy?: (strategy: Pick<GridStrategy, 'symbol' | 'botType'>) => void;
}

const removeItem = (item: SearchHistoryItem) => {
  hapticTrigger(AppHapticType.sheetTip);
  searchHistory.remove(item);
};

/** Search history of the user. A long press removes one item. Items that can't be opened any more are left out. */
export const SearchHistory = ({ symbolMap, onSymbol, onStrategy }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // `flatMap` filters and joins in one step: an empty array drops an item, either because its pair
  // isn't in the map or because it is a bot and there is no `onStrategy`.
  const items = useSearchHistory().flatMap((item) => {
    const symbol = symbolMap.get(item.symbol);
    return symbol && (!item.botType || onStrategy) ? [{ ...item, pair: symbol }] : [];
  });
  // This also hides the heading and the bin if the store has items but none can be shown.
  if (!items.length) return null;

  // Bots are named first, so a futures bot gets the grid suffix without the perpetual one. A pair
  // that is neither a bot nor a perpetual keeps its bare name.
  const nameOf = ({ pair, botType }: (typeof items)[number]) => {
    const name = displayNameOf(pair);
    if (botType) return `${name} ${st(botType === 'spot' ? 'word_spot_grid' : 'word_futures_grid')}`;
    if (pair.symbolType !== ExchangeSymbolType.future_perpetual) return name;
    return `${name} ${st(SymbolUtils.isFuturesCMSymbol(pair) ? 'symbol.perp.coin.display' : 'futures_perpetual_short')}`;
  };

  // The keys below include the bot type, since a pair and a bot on it can both be in the history.
  return (
    <View style={style.section}>
      <View style={style.header}>
        <Text role="heading" style={style.title}>
          {st('search_history')}
        </Text>
        <TouchableOpacity
          aria-label={st('search_history_clear')}
          onPress={searchHistory.clear}
          style={style.bin}
        >
          <Trash2 size={16} color={secondary} />
        </TouchableOpacity>
      </View>
      <View style={style.items}>
        {items.map((item) => (
          <HistoryElement
            key={`${item.symbol} ${item.botType}`}
            itemName={nameOf(item)}
            onPress={() =>
              item.botType ? onStrategy?.({ symbol: item.pair, botType: item.botType }) : onSymbol(item.pair)
            }
            onLongPress={() => removeItem(item)}
          />
        ))}
      </View>
    </View>
  );
};

/**
 * The bin's icon of 16 is centred in 44, which leaves 14 on each side. The margin of -14 takes
 * that back, so the icon lines up with the section's padding.
 */
const styles = createStyles((t) => ({
  section: { paddingHorizontal: 16, paddingBottom: 12 },
  header: { height: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { fontSize: 14, fontWeight: '600', color: t.accent },
  bin: { width: 44, height: 44, marginEnd: -14, alignItems: 'center', justifyContent: 'center' },
  items: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
}));
