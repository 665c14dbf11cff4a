import type { ReactNode } from 'react';
import type { Theme } from '@/base/theme/theme';
import { type AlertAction, AlertBaseContainer } from './AlertBaseContainer';
import { showOverlay } from '../overlay/overlays';

interface Options {
  theme: Theme;
  title?: string;
  content?: ReactNode;
  actions: AlertAction[];
  /** A tap outside closes it as well. */
  dismissAble?: boolean;
  /** After any of the buttons. */
  onConfirm?: () => void;
  /** After a way out that is no button. */
  onCancel?: () => void;
}

/** An alert that closes with each of its buttons. */
export const VelkorAlert = {
  show: ({ theme, title, content, actions, dismissAble = true, onConfirm, onCancel }: Options) =>
    showOverlay((close) => (
      <AlertBaseContainer
        theme={theme}
        title={title}
        content={content}
        onCancel={
          dismissAble
            ? () => {
                close();
                onCancel?.();
              }
            : undefined
        }
        actions={actions.map((action) => ({
          ...action,
          callBack: () => {
            close();
            action.callBack();
            onConfirm?.();
          },
        }))}
      />
    )),
};
