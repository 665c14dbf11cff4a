/*
 * Lays out the top row of a picker. What looks like a search field is a button: a tap calls
 * `onSearch`, upon which `PickerTabs` replaces its whole layout with `SymbolSearchPage`. Without
 * `onSearch` that button is disabled, while the back button keeps working.
 */
import Search from 'lucide-react-native/icons/search';
import { Text, View } from 'react-native';
import { goBack } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { searchFieldStyle } from '@/component/form/SearchField';
import { BackArrow } from '@/component/icon/arrows';
import { ScreenReaderText } from '@/component/text/ScreenReaderText';

/** Header of a picker with a back button and a link to the search. Omit `onSearch` until there are pairs to search. */
export const PickerHeader = ({ onSearch }: { onSearch?: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  // The heading is for screen readers, as the row has no visible title.
  return (
    <View style={style.bar}>
      <ScreenReaderText role="heading" aria-level={1}>
        {st('symbol_picker_title')}
      </ScreenReaderText>
      <TouchableOpacity aria-label={st('common_back')} onPress={goBack} style={style.back}>
        <BackArrow size={24} color={theme.accent} />
      </TouchableOpacity>
      <TouchableOpacity disabled={!onSearch} onPress={onSearch} style={style.search}>
        <Search size={16} color={theme.secondarySub} />
        <Text numberOfLines={1} style={style.hint}>
          {st('search_placeholder')}
        </Text>
      </TouchableOpacity>
    </View>
  );
};

/**
 * Only the end needs padding: the back button centres its icon of 24 in a width of 48, which
 * leaves 12 free at the start.
 */
const styles = createStyles((t) => ({
  bar: { height: 56, flexDirection: 'row', alignItems: 'center', paddingEnd: 16 },
  back: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  search: searchFieldStyle(t),
  hint: { flex: 1, fontSize: 14, color: t.secondary },
}));
