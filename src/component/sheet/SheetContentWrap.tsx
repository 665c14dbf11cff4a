import X from 'lucide-react-native/icons/x';
import { memo, type ReactNode } from 'react';
import { type StyleProp, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { createStyles } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { useStr } from '@/base/texts/translate';
import { Constants } from '@/platform/constants';
import { TouchableOpacity } from '../button/TouchableOpacity';
import { VButton, VButtonType } from '../button/VButton';
import { SheetScrollView } from './SheetScrollView';
import { SheetTitle } from './SheetTitle';

export interface SheetContentWrapProps {
  theme: Theme;
  title: string;
  /** A text, or any view. */
  content: ReactNode;
  confirmButton?: string;
  onConfirm?: () => void;
  cancelButton?: string;
  onCancel?: () => void;
  onClose?: () => void;
  /** "handled" lets a button be pressed while the keyboard is open. */
  keyboardShouldPersistTaps?: 'always' | 'never' | 'handled';
  contentContainerStyle?: StyleProp<ViewStyle>;
  scrollEnabled?: boolean;
  cancelButtonStyle?: StyleProp<ViewStyle>;
  cancelButtonTextStyle?: StyleProp<TextStyle>;
  confirmButtonStyle?: StyleProp<ViewStyle>;
  confirmButtonTextStyle?: StyleProp<TextStyle>;
  confirmDisabled?: boolean;
  onConfirmLoading?: boolean;
  hideActionView?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** The frame of most sheets: a title, what it is about, and the buttons below. Its caller closes it. */
export const SheetContentWrap = memo((props: SheetContentWrapProps) => {
  const { theme, title, content, confirmButton, cancelButton, onClose } = props;
  const style = styles(theme);
  const st = useStr();
  return (
    <View style={[style.frame, props.style]}>
      <SheetTitle title={title} />
      <SheetScrollView
        style={!props.contentContainerStyle && style.scroll}
        scrollEnabled={props.scrollEnabled ?? true}
        keyboardShouldPersistTaps={props.keyboardShouldPersistTaps}
        contentContainerStyle={props.contentContainerStyle ?? style.content}
      >
        {typeof content === 'string' ? <Text style={style.text}>{content}</Text> : content}
      </SheetScrollView>
      {onClose && (
        <TouchableOpacity aria-label={st('common_close')} onPress={onClose} style={style.close}>
          <X size={20} color={theme.accent} />
        </TouchableOpacity>
      )}
      {!props.hideActionView && (confirmButton || cancelButton) && (
        <View style={style.buttons}>
          {cancelButton && (
            <VButton
              text={cancelButton}
              onPress={props.onCancel}
              style={[style.button, props.cancelButtonStyle]}
              textStyle={props.cancelButtonTextStyle}
            />
          )}
          {confirmButton && (
            <VButton
              type={VButtonType.primary}
              text={confirmButton}
              onPress={props.onConfirm}
              disabled={props.confirmDisabled}
              loading={props.onConfirmLoading}
              style={[style.button, props.confirmButtonStyle]}
              textStyle={props.confirmButtonTextStyle}
            />
          )}
        </View>
      )}
    </View>
  );
});

const styles = createStyles((t) => ({
  frame: { flex: 1, backgroundColor: t.card, paddingBottom: Constants.safeBottom + 20 },
  // The label of a field stands out above it.
  scroll: { marginTop: -8 },
  content: { paddingHorizontal: 16, paddingTop: 8, paddingBottom: 40 },
  text: { fontSize: 14, lineHeight: 19, color: t.accent },
  close: {
    marginTop: 8,
    alignSelf: 'center',
    width: 46,
    height: 46,
    borderRadius: 23,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.isDark ? t.divider : t.bgSub,
  },
  buttons: { flexDirection: 'row', gap: 12, paddingHorizontal: 16, paddingTop: 12 },
  button: { flex: 1 },
}));
