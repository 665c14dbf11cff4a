import type { ComponentType, ReactNode } from 'react';
import { Observable } from 'rxjs';
import type { Theme } from '@/base/theme/theme';
import { type Overlay, showOverlay } from '../overlay/overlays';
import { AlertBaseContainer } from './AlertBaseContainer';
import { createAsker } from './createAsker';

interface AlertOptions {
  theme: Theme;
  title?: string;
  content: ReactNode;
  okText: string;
  /** Only a question has a second button. */
  cancelText?: string;
  onOk?: () => void;
  onCancel?: () => void;
  onClose?: () => void;
}

let shown: Overlay | undefined;

const isOverlay = (value: unknown): value is Overlay =>
  typeof value === 'object' && value !== null && 'destroy' in value;

/** One alert at a time, above everything: a new one takes the place of the last. */
export const Alert = {
  show: ({ theme, title, content, okText, cancelText, onOk, onCancel, onClose }: AlertOptions): Overlay => {
    shown?.destroy();
    const closing = (callBack?: () => void) => () => {
      callBack?.();
      overlay.destroy();
    };
    const cancel = cancelText ? [{ name: cancelText, callBack: closing(onCancel) }] : [];
    const overlay: Overlay = showOverlay(() => (
      <AlertBaseContainer
        theme={theme}
        title={title}
        content={content}
        onCancel={closing(onClose)}
        actions={[...cancel, { name: okText, callBack: closing(onOk) }]}
      />
    ));
    shown = overlay;
    return overlay;
  },
  hide: (handle: unknown) => {
    if (isOverlay(handle)) handle.destroy();
  },
  showComponent: (Content: ComponentType<{ onClose: () => void }>) => {
    shown = showOverlay((close) => <Content onClose={close} />);
  },
};

/** The user's answer: true for the button that says yes, false for any other way out. */
export const AlertOb = (options: Omit<AlertOptions, 'onOk' | 'onCancel' | 'onClose'>): Observable<boolean> =>
  new Observable((subscriber) => {
    const answer = (isOk: boolean) => () => {
      subscriber.next(isOk);
      subscriber.complete();
    };
    Alert.show({ ...options, onOk: answer(true), onCancel: answer(false), onClose: answer(false) });
  });

interface SingleAlertOptions {
  theme: Theme;
  title?: string;
  content: ReactNode;
  enterText: string;
}

const notify = createAsker();

/** A notice that the user can only take note of: it answers true once it is closed. */
export const SingleAlert = ({ theme, title, content, enterText }: SingleAlertOptions): Observable<true> =>
  notify((answer) => (
    <AlertBaseContainer
      theme={theme}
      title={title}
      content={content}
      onCancel={answer(true)}
      actions={[{ name: enterText, callBack: answer(true) }]}
    />
  ));
