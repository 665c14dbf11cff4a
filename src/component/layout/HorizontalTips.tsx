/*
 * Shows a line of text with an icon, and adds touch targets only for the handlers that the caller
 * passes. The icon, text and action label form one block, which becomes a button if there is an
 * action. The close button stands beside this block.
 */
import Info from 'lucide-react-native/icons/info';
import X from 'lucide-react-native/icons/x';
import type { ReactNode } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  text: string;
  /** Replaces the info icon. */
  icon?: ReactNode;
  /** Describes what a tap on the notice does. */
  buttonText?: string;
  /**
   * Without it, `buttonText` is still shown, but as plain text.
   */
  onButtonPress?: () => void;
  /**
   * Must make the caller remove the notice, which has no hidden state of its own.
   */
  closeButtonPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** A notice with an optional action and close button. */
export const HorizontalTips = ({
  text,
  icon,
  buttonText,
  onButtonPress,
  closeButtonPress,
  ...props
}: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  // `??` falls back to the info icon only for null and undefined, so passing `false` shows no icon
  // at all.
  const content = (
    <>
      {icon ?? <Info size={16} color={theme.colorWarning} style={style.icon} />}
      <Text style={style.text}>{text}</Text>
      {buttonText !== undefined && <Text style={style.button}>{buttonText}</Text>}
    </>
  );
  // The close button is a sibling of the content, not inside it, so that closing doesn't also run
  // `onButtonPress`.
  return (
    <View role="status" style={[style.notice, props.style]}>
      {onButtonPress ? (
        <TouchableOpacity onPress={onButtonPress} style={style.content}>
          {content}
        </TouchableOpacity>
      ) : (
        <View style={style.content}>{content}</View>
      )}
      {closeButtonPress && (
        <TouchableOpacity aria-label={st('common_close')} onPress={closeButtonPress} style={style.close}>
          <X size={16} color={theme.secondary} />
        </TouchableOpacity>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  notice: { flexDirection: 'row', borderRadius: corner.control, backgroundColor: t.notice },
  content: { flex: 1, flexDirection: 'row', gap: 8, paddingHorizontal: 12, paddingVertical: 12 },
  icon: { flexShrink: 0, marginTop: 1 },
  text: { flex: 1, ...font.label, color: t.accent },
  button: { ...font.label, fontWeight: '600', color: t.accent },
  close: { width: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
}));
