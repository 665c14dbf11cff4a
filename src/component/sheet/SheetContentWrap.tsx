import { memo, type ReactNode } from 'react';
import type { StyleProp, TextStyle, ViewStyle } from 'react-native';
import { VButtonType } from '@/component/button/VButton';
import { SheetFrame } from './SheetFrame';

export interface SheetContentWrapProps {
  title: string;
  /** A text or any view. */
  content?: ReactNode;
  /** Text of the button. Without a text, it isn't shown. The same applies to `cancelButton`. */
  confirmButton?: string;
  onConfirm?: () => void;
  cancelButton?: string;
  onCancel?: () => void;
  /** Called by the close button. Default: `onCancel`. */
  onClose?: () => void;
  /** Use "handled" to let buttons react while the keyboard is open. */
  keyboardShouldPersistTaps?: 'always' | 'never' | 'handled';
  contentContainerStyle?: StyleProp<ViewStyle>;
  scrollEnabled?: boolean;
  cancelButtonStyle?: StyleProp<ViewStyle>;
  cancelButtonTextStyle?: StyleProp<TextStyle>;
  confirmButtonStyle?: StyleProp<ViewStyle>;
  confirmButtonTextStyle?: StyleProp<TextStyle>;
  confirmDisabled?: boolean;
  /** Shows the confirm button as loading. */
  onConfirmLoading?: boolean;
  /** Shows no buttons, even if they have texts. */
  hideActionView?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A sheet with a title, content and up to two buttons. The buttons don't close it: `onConfirm` and `onCancel` must do that. */
export const SheetContentWrap = memo((props: SheetContentWrapProps) => {
  const { content, confirmButton, cancelButton, hideActionView = false, ...frame } = props;
  const cancel = cancelButton && {
    text: cancelButton,
    type: VButtonType.default,
    onPress: props.onCancel,
    style: props.cancelButtonStyle,
    textStyle: props.cancelButtonTextStyle,
  };
  const confirm = confirmButton && {
    text: confirmButton,
    onPress: props.onConfirm,
    disabled: props.confirmDisabled,
    loading: props.onConfirmLoading,
    style: props.confirmButtonStyle,
    textStyle: props.confirmButtonTextStyle,
  };
  const actions = hideActionView ? [] : [cancel, confirm].filter((action) => typeof action === 'object');
  return (
    <SheetFrame {...frame} onClose={props.onClose ?? props.onCancel} actions={actions}>
      {content}
    </SheetFrame>
  );
});
