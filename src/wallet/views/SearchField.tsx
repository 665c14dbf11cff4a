/*
 * Draws a search field whose text and open state both belong to the parent. Focusing the field
 * asks the parent to open the search, typing and clearing report the new text, and the cancel
 * button gives up focus before it asks the parent to close. Nothing changes on screen unless the
 * parent passes the new values back.
 */
import CircleX from 'lucide-react-native/icons/circle-x';
import Search from 'lucide-react-native/icons/search';
import { useRef } from 'react';
import { Text, type TextInput, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FieldText } from '@/component/form/FieldText';

interface Props {
  /**
   * Serves as the placeholder and as the accessible name, which remains available once the
   * placeholder is hidden by text.
   */
  hint: string;
  text: string;
  /**
   * Also called with an empty string when the clear button is pressed. That leaves the search
   * open.
   */
  onChange: (text: string) => void;
  /** The user searches: a word beside the field leads back to the whole list. */
  isOpen: boolean;
  /**
   * Called each time the field gains focus, so it may run while `isOpen` is already true and has
   * to tolerate that.
   */
  onOpen: () => void;
  /**
   * The parent has to reset both `isOpen` and `text` here, because the field doesn't call
   * `onChange` on cancelling.
   */
  onCancel: () => void;
}

/** Finds rows of the list below it. */
export const SearchField = ({ hint, text, onChange, isOpen, onOpen, onCancel }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const field = useRef<TextInput>(null);
  // The clear icon is 16 wide, and a hit slop of 14 on each side enlarges its touch area to 44.
  return (
    <View style={style.bar}>
      <View style={style.field}>
        <Search size={16} color={theme.secondarySub} />
        <FieldText
          ref={field}
          role="searchbox"
          aria-label={hint}
          placeholder={hint}
          value={text}
          onChangeText={onChange}
          onFocus={onOpen}
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="off"
          returnKeyType="search"
          style={style.input}
        />
        {text !== '' && (
          <TouchableOpacity aria-label={st('wallet_search_clear')} hitSlop={14} onPress={() => onChange('')}>
            <CircleX size={16} color={theme.secondarySub} />
          </TouchableOpacity>
        )}
      </View>
      {isOpen && (
        <TouchableOpacity
          onPress={() => {
            // If the field kept its focus, tapping it again wouldn't cause a focus event, and
            // `onOpen` would not reopen the search.
            field.current?.blur();
            onCancel();
          }}
          style={style.cancel}
        >
          <Text style={style.cancelText}>{st('button_cancel')}</Text>
        </TouchableOpacity>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  bar: { height: 48, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16 },
  field: {
    flex: 1,
    height: 40,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 8,
    backgroundColor: t.fill,
  },
  input: { fontSize: 16 },
  cancel: { height: 44, justifyContent: 'center', paddingStart: 16 },
  cancelText: { fontSize: 14, color: t.accent },
}));
