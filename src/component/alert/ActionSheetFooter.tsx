/*
 * Draws a cancel and a confirm button through `SheetFoot`, with translated texts where the caller
 * gives none. It keeps no state: the caller handles both presses and controls the confirm button.
 */
import type { StyleProp, TextStyle, ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { SheetFoot } from '../sheet/SheetFoot';

interface Props {
  onCancel?: () => void;
  onCommit?: () => void;
  cancelText?: string;
  commitText?: string;
  /**
   * Puts only the confirm button into its loading state.
   */
  submitting?: boolean;
  /**
   * Enabled if left out, so callers without a check can omit it.
   */
  enableCommit?: boolean;
  /**
   * Applied after the zero side padding, so a `paddingHorizontal` given here wins.
   */
  style?: StyleProp<ViewStyle>;
  cancelStyle?: StyleProp<ViewStyle>;
  confirmStyle?: StyleProp<ViewStyle>;
  cancelTextStyle?: StyleProp<TextStyle>;
}

/** Back, or on, at the foot of a sheet whose content has edges of its own. */
export const ActionSheetFooter = (props: Props) => {
  const { onCancel, onCommit, submitting, enableCommit = true } = props;
  const st = useStr();
  return (
    <SheetFoot
      style={[{ paddingHorizontal: 0 }, props.style]}
      actions={[
        {
          text: props.cancelText ?? st('trade_cancel'),
          onPress: onCancel,
          style: props.cancelStyle,
          textStyle: props.cancelTextStyle,
        },
        {
          text: props.commitText ?? st('trade_enter'),
          onPress: onCommit,
          loading: submitting,
          disabled: !enableCommit,
          style: props.confirmStyle,
        },
      ]}
    />
  );
};
