import CircleX from 'lucide-react-native/icons/circle-x';
import Search from 'lucide-react-native/icons/search';
import { useRef } from 'react';
import { type StyleProp, Text, type TextInput, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useEffectOnce } from '@/component/hooks/timing';
import { pressPrimaryAction } from '@/platform/page/primaryAction';
import { BaseTextField } from './BaseTextField';

interface Props {
  hint: string;
  text: string;
  onChange: (text: string) => void;
  /** The search is open, and has a cancel button. If it is open from the start, the field gets the focus. */
  isOpen?: boolean;
  /** Called when the field gets the focus. */
  onOpen?: () => void;
  /** Called by the cancel button, which doesn't clear the text. */
  onCancel: () => void;
  style?: StyleProp<ViewStyle>;
}

/** Search field above a list. */
export const SearchField = ({ hint, text, onChange, isOpen = true, onOpen, onCancel, ...props }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondarySub, secondary } = useTheme();
  const field = useRef<TextInput>(null);
  useEffectOnce(() => {
    if (isOpen) field.current?.focus();
  });
  const clear = () => {
    onChange('');
    field.current?.focus();
  };
  const cancel = () => {
    field.current?.blur();
    onCancel();
  };
  return (
    <View style={[style.bar, props.style]}>
      <View style={style.field}>
        <Search size={16} color={secondarySub} />
        <BaseTextField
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
          // In forms, this presses the primary button. In search fields, it only focuses the first result. Does nothing on phones.
          onSubmitEditing={pressPrimaryAction}
          style={style.input}
        />
        {text !== '' && (
          <TouchableOpacity aria-label={st('search_clear')} hitSlop={14} onPress={clear}>
            <CircleX size={16} color={secondary} />
          </TouchableOpacity>
        )}
      </View>
      {isOpen && (
        <TouchableOpacity onPress={cancel} style={style.cancel}>
          <Text style={style.cancelText}>{st('button_cancel')}</Text>
        </TouchableOpacity>
      )}
    </View>
  );
};

/** Style of search fields, and of buttons that open a search. */
export const searchFieldStyle = (t: Theme): ViewStyle => ({
  flex: 1,
  minHeight: 40,
  flexDirection: 'row',
  alignItems: 'center',
  gap: 8,
  paddingHorizontal: 12,
  borderRadius: corner.control,
  backgroundColor: t.fill,
});

const styles = createStyles((t) => ({
  bar: { minHeight: 48, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16 },
  field: searchFieldStyle(t),
  input: { fontSize: 16 },
  cancel: { height: 44, justifyContent: 'center', paddingStart: 16 },
  cancelText: { fontSize: 14, color: t.accent },
}));
