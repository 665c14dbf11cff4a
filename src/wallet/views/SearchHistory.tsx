/*
 * Lists earlier searches as chips, with a button that clears them. The stored searches are passed
 * in, so the component holds no copy and each page can supply its own. Picking a chip merely
 * reports the coin to the parent, and an empty history takes up no space.
 */
import Trash from 'lucide-react-native/icons/trash-2';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import type { StoredSearches } from '@/base/store/searchHistory';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  /** Stored searches of this page. */
  searches: StoredSearches;
  /**
   * Receives the stored text exactly as the chip shows it. Storing or applying the search is up to
   * the parent.
   */
  onPick: (coin: string) => void;
  style?: StyleProp<ViewStyle>;
}

/** Coins that the user has searched for. */
export const SearchHistory = ({ searches, onPick, ...props }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // Has to run before the early return, since hooks must be called in the same order in each
  // render. The entries are used as React keys below, so they need to be distinct.
  const coins = searches.use();
  if (!coins.length) return null;
  return (
    <View style={[style.history, props.style]}>
      <View style={style.historyTitle}>
        <Text style={style.small}>{st('deposit_search_history')}</Text>
        <TouchableOpacity
          aria-label={st('deposit_search_history_clear')}
          onPress={searches.clear}
          style={style.delete}
        >
          <Trash size={16} color={secondary} />
        </TouchableOpacity>
      </View>
      <View style={style.chips}>
        {coins.map((coin) => (
          <TouchableOpacity key={coin} hitSlop={6} onPress={() => onPick(coin)} style={style.chip}>
            <Text style={style.chipText}>{coin}</Text>
          </TouchableOpacity>
        ))}
      </View>
    </View>
  );
};

/**
 * The sizes depend on each other. The bin is 16 wide in a box of 44, which leaves 14 on each side,
 * and `marginEnd: -14` brings the icon itself to the edge. A chip is 32 high and its hit slop of 6
 * above and below makes 44; the gap of 12 is twice that slop, so neighbouring touch areas meet
 * without overlapping.
 */
const styles = createStyles((t) => ({
  small: { ...font.label, color: t.secondary },
  history: { paddingBottom: 8 },
  historyTitle: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  delete: { width: 44, height: 44, marginEnd: -14, alignItems: 'center', justifyContent: 'center' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  chip: {
    height: 32,
    paddingHorizontal: 12,
    borderRadius: corner.control,
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  chipText: { fontSize: 14, color: t.accent },
}));
