import type { ReactNode } from 'react';
import type { Theme } from '@/base/theme/theme';
import type { AlertAction } from './AlertBaseContainer';
import { alertWith, tell } from './ask';
import { inDialog } from './places';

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
  show: ({ actions, dismissAble = true, onConfirm, onCancel, ...frame }: Options) =>
    tell(
      inDialog,
      alertWith(
        { ...frame, isLocked: !dismissAble },
        actions.map(({ name, color, callBack }) => ({
          name,
          color,
          answer: () => {
            callBack();
            onConfirm?.();
          },
        })),
      ),
      { ifLeft: onCancel },
    ),
};
