/*
 * Arranges a title, content and one or two buttons in a `SheetFrame`. Theme and translation
 * function are props, and the buttons do no more than call the caller's actions.
 */
import type { ReactNode } from 'react';
import type { Translate } from '@/base/texts/translate';
import type { Theme } from '@/base/theme/theme';
import { SheetFrame } from '../sheet/SheetFrame';

export interface CommonAlertProps {
  title?: string;
  content?: ReactNode;
  theme: Theme;
  $st: Translate;
  cancelTitle?: string;
  confirmTitle?: string;
  /**
   * With `singleButton`, the confirm button calls this one first of all; `confirmActon` is used
   * only if this is missing.
   */
  cancelAction?: () => void;
  confirmActon?: () => void;
  /** One button, which ends the matter. */
  singleButton?: boolean;
  /**
   * If left out, a string scrolls and other content is fixed. An explicit value wins, so false
   * keeps even a string fixed.
   */
  contentScrollable?: boolean;
}

/** The common alert of the app, for a sheet. */
export const CommonAlertPage = (props: CommonAlertProps) => {
  const { title, content, $st, cancelAction, confirmActon, singleButton, contentScrollable } = props;
  const confirmText = props.confirmTitle ?? $st('trade_enter');
  return (
    <SheetFrame
      title={title}
      isFixed={!(contentScrollable ?? typeof content === 'string')}
      actions={
        singleButton
          ? [{ text: confirmText, onPress: cancelAction ?? confirmActon }]
          : [
              { text: props.cancelTitle ?? $st('button_cancel'), onPress: cancelAction },
              { text: confirmText, onPress: confirmActon },
            ]
      }
    >
      {content}
    </SheetFrame>
  );
};
