// Spare: not used by any page at present.

import type { StyleProp, TextStyle, ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { VButton, VButtonType } from '@/component/button/VButton';
import { SheetFooter } from '@/component/sheet/SheetFooter';
import { SheetTitle } from '@/component/sheet/SheetTitle';

/** A title with a close button. */
export const SingleSheetHeader = ({ title, onClose }: { title: string; onClose?: () => void }) => (
  <SheetTitle title={title} onClose={onClose} />
);

/**
 * Closing is left to the caller: the button passes `onClose` on as its press handler and does
 * nothing else with the sheet.
 */
export const CloseSheetButton = ({ onClose }: { onClose: () => void }) => {
  const st = useStr();
  return <VButton type={VButtonType.close} text={st('common_close')} onPress={onClose} block />;
};

interface FooterProps {
  onCancel?: () => void;
  onCommit?: () => void;
  cancelText?: string;
  commitText?: string;
  /**
   * Reaches only the confirm button, as its `loading`. The cancel button stays as it is meanwhile.
   */
  submitting?: boolean;
  /**
   * Counts as true if it is missing, so only an explicit false disables the confirm button.
   */
  enableCommit?: boolean;
  /**
   * Comes after the footer's `paddingHorizontal: 0`, so a horizontal padding given here wins.
   */
  style?: StyleProp<ViewStyle>;
  cancelStyle?: StyleProp<ViewStyle>;
  confirmStyle?: StyleProp<ViewStyle>;
  cancelTextStyle?: StyleProp<TextStyle>;
}

/** Cancel and confirm buttons at the bottom of a sheet whose content has its own padding. */
export const ActionSheetFooter = (props: FooterProps) => {
  const st = useStr();
  // The defaults replace only undefined. An empty string is kept, and would give a button without
  // text.
  const { cancelText = st('trade_cancel'), commitText = st('trade_enter'), enableCommit = true } = props;
  const { onCancel, onCommit, submitting, style, cancelStyle, confirmStyle, cancelTextStyle } = props;
  return (
    <SheetFooter
      style={[{ paddingHorizontal: 0 }, style]}
      actions={[
        { text: cancelText, onPress: onCancel, style: cancelStyle, textStyle: cancelTextStyle },
        {
          text: commitText,
          onPress: onCommit,
          loading: submitting,
          disabled: !enableCommit,
          style: confirmStyle,
        },
      ]}
    />
  );
};
