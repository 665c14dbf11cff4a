/*
 * Draws a search bar with an input, a button that empties it and one that cancels. The text lives
 * in the parent: typing and clearing both go out through `onTextChange` and come back as `text`.
 * The only thing kept here is a reference to the input, used to focus it at the start and again
 * after clearing.
 */
import CircleX from 'lucide-react-native/icons/circle-x';
import Search from 'lucide-react-native/icons/search';
import { useRef } from 'react';
import { Text, TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useEffectOnce } from '@/component/hooks/timing';
import { searchBox } from './searchBox';

interface Props {
  /**
   * The input is controlled, so the parent must pass back what `onTextChange` reports, or the
   * typed characters do not stay.
   */
  text: string;
  onTextChange: (text: string) => void;
  /**
   * Cancelling leaves the text as it is. What happens to it, and to the page, is up to the parent.
   */
  onCancel: () => void;
  placeholder?: string;
}

/** The head of a page that searches. The keyboard is there at once. */
export const SearchField = ({ text, onTextChange, onCancel, placeholder }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const { top } = useSafeAreaInsets();
  const field = useRef<TextInput>(null);
  // Serves as the accessible name too, since a placeholder is no longer visible once something is
  // typed.
  const hint = placeholder ?? st('search_placeholder');
  useEffectOnce(() => field.current?.focus());
  // The clear icon measures 16, and a `hitSlop` of 14 on each side makes its touch area 16 + 2 ×
  // 14 = 44, as high as the cancel button.
  return (
    <View style={[style.bar, { marginTop: top }]}>
      <View style={style.field}>
        <Search size={16} color={theme.secondarySub} />
        <TextInput
          ref={field}
          role="searchbox"
          aria-label={hint}
          placeholder={hint}
          placeholderTextColor={theme.secondarySub}
          value={text}
          onChangeText={onTextChange}
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="off"
          returnKeyType="search"
          style={style.input}
        />
        {text !== '' && (
          <TouchableOpacity
            aria-label={st('search_clear')}
            hitSlop={14}
            onPress={() => {
              onTextChange('');
              // Pressing the button can take the focus from the input, and the button itself
              // disappears with the text. Focusing again lets the user type on directly.
              field.current?.focus();
            }}
          >
            <CircleX size={16} color={theme.secondarySub} />
          </TouchableOpacity>
        )}
      </View>
      <TouchableOpacity onPress={onCancel} style={style.cancel}>
        <Text style={style.cancelText}>{st('search_cancel')}</Text>
      </TouchableOpacity>
    </View>
  );
};

const styles = createStyles((t) => ({
  bar: { height: 56, flexDirection: 'row', alignItems: 'center', paddingStart: 16 },
  field: searchBox(t),
  // An input is as wide as its text at least, unless it may shrink.
  input: {
    flex: 1,
    minWidth: 0,
    height: 40,
    padding: 0,
    fontSize: 16,
    color: t.accent,
    outlineWidth: 0,
    outlineStyle: 'solid',
  },
  cancel: { height: 44, justifyContent: 'center', paddingHorizontal: 16 },
  cancelText: { fontSize: 14, color: t.accent },
}));
