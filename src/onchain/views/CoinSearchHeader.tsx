/*
 * Renders a search field and, while it is open and still empty, the recent searches below it. The
 * text belongs to the parent and the open state to this component, which reports each change of it
 * through `onOpen`. Tapping a recent search passes it to `onChange`, and once the parent hands it
 * back as `text`, the suggestions disappear. Cancelling stores the text, clears it and closes the
 * field.
 */
import Trash2 from 'lucide-react-native/icons/trash-2';
import { useState } from 'react';
import { Text, View } from 'react-native';
import type { StoredSearches } from '@/base/store/searchHistory';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SearchField } from '@/component/form/SearchField';

interface Props {
  hint: string;
  /**
   * Controlled by the parent: it must pass back what `onChange` reports, or the field won't
   * change.
   */
  text: string;
  onChange: (text: string) => void;
  /** Stored searches of this page. */
  searches: StoredSearches;
  /** Called when the search is opened or closed. */
  onOpen?: (isOpen: boolean) => void;
}

/** Search field above a list, with recent searches. */
export const CoinSearchHeader = ({ hint, text, onChange, searches, onOpen }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // A subscription rather than a single read, so that the suggestions follow when a search is
  // added or all are cleared.
  const recentSearches = searches.use();
  const [isOpen, setIsOpen] = useState(false);
  // Opening and closing both go through here, so that the parent's view of the state can't differ
  // from the local one.
  const setOpen = (isNowOpen: boolean) => {
    setIsOpen(isNowOpen);
    onOpen?.(isNowOpen);
  };
  const close = () => {
    // Ignored if it is empty.
    searches.add(text);
    // Also resets a list that the parent filters by this text, as the closed field would otherwise
    // leave it filtered.
    onChange('');
    setOpen(false);
  };
  return (
    <View>
      <SearchField
        hint={hint}
        text={text}
        onChange={onChange}
        isOpen={isOpen}
        onOpen={() => setOpen(true)}
        onCancel={close}
      />
      {isOpen && text === '' && recentSearches.length > 0 && (
        <>
          <View style={style.line}>
            <Text style={style.title}>{st('onchain_recent_searches')}</Text>
            <TouchableOpacity
              aria-label={st('onchain_forget_searches')}
              onPress={searches.clear}
              style={style.clear}
            >
              <Trash2 size={18} color={secondary} />
            </TouchableOpacity>
          </View>
          <View style={style.words}>
            {recentSearches.map((search) => (
              <TouchableOpacity key={search} onPress={() => onChange(search)} style={style.word}>
                <Text numberOfLines={1} style={style.wordText}>
                  {search}
                </Text>
              </TouchableOpacity>
            ))}
          </View>
        </>
      )}
    </View>
  );
};

/**
 * The 18 wide icon is centered in a 44 wide button, which leaves 13 beside it. With the end
 * padding of 4 that makes 17, about the 16 at the start of the line.
 */
const styles = createStyles((t) => ({
  line: { height: 44, flexDirection: 'row', alignItems: 'center', paddingStart: 16, paddingEnd: 4 },
  title: { flex: 1, ...font.label, color: t.secondary },
  clear: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  words: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingHorizontal: 16, paddingBottom: 12 },
  word: {
    height: 34,
    maxWidth: '100%',
    justifyContent: 'center',
    paddingHorizontal: 12,
    borderRadius: corner.tag,
    backgroundColor: t.fill,
  },
  wordText: { ...font.body, color: t.accent },
}));
