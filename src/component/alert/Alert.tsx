import type { ComponentType, ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import type { Observable } from 'rxjs';
import type { Theme } from '@/base/theme/theme';
import { type Overlay, showOverlay } from '../overlay/overlays';
import { alertWith, ask, stays, tell } from './ask';
import { inDialog } from './places';

interface Frame {
  theme: Theme;
  title?: string;
  content?: ReactNode;
  /** Stands between the content and the buttons. */
  children?: ReactNode;
}

interface Question extends Frame {
  okText: string;
  /** Only a question has a second button. */
  cancelText?: string;
}

interface AlertOptions extends Question {
  onOk?: () => void;
  onCancel?: () => void;
  onClose?: () => void;
}

const isShown = (value: unknown): value is ReturnType<typeof tell> =>
  typeof value === 'object' && value !== null && 'destroy' in value;

const choices = <Answer,>({ okText, cancelText }: Question, ok: Answer, cancel: Answer) => [
  ...(cancelText ? [{ name: cancelText, answer: cancel }] : []),
  { name: okText, answer: ok },
];

const nothing = () => {};
const kind = 'alert';

/** One alert at a time, above everything: a new one takes the place of the last. */
export const Alert = {
  show: ({ onOk = nothing, onCancel = nothing, onClose, ...question }: AlertOptions) =>
    tell(inDialog, alertWith(question, choices(question, onOk, onCancel)), { kind, ifLeft: onClose }),
  hide: (handle: unknown) => {
    if (isShown(handle)) handle.destroy();
  },
  showComponent: (Content: ComponentType<{ onClose: () => void }>) =>
    tell(inDialog, ({ leave }) => <Content onClose={leave} />, { kind }),
};

/** The user's answer: true for the button that says yes, false for any other way out. */
export const AlertOb = (question: Question): Observable<boolean> => {
  const answer = ask(inDialog, alertWith(question, choices(question, true, false)), { kind, ifLeft: false });
  return question.cancelText ? answer : stays(answer);
};

/** A notice that the user can only take note of: it answers true once it is closed. */
export const SingleAlert = ({ enterText, ...frame }: Frame & { enterText: string }): Observable<boolean> =>
  stays(
    ask(inDialog, alertWith(frame, [{ name: enterText, answer: true }]), { kind: 'notice', ifLeft: true }),
  );

interface Sides extends Frame {
  leftText: string;
  rightText: string;
  leftTextColor?: string;
  rightTextColor?: string;
  dialogStyle?: StyleProp<ViewStyle>;
}

/** Two ways on. Going back is the left one. */
export const NormalAlert = ({
  leftText,
  rightText,
  leftTextColor,
  rightTextColor,
  ...frame
}: Sides): Observable<'left' | 'right'> =>
  ask<'left' | 'right'>(
    inDialog,
    alertWith(frame, [
      { name: leftText, color: leftTextColor, answer: 'left' },
      { name: rightText, color: rightTextColor, answer: 'right' },
    ]),
    { kind: 'two sides', ifLeft: 'left' },
  );

/** Draws a view above everything, from code that has none of its own. */
export const ShowRootView = (Content: ComponentType<{ onDismiss: () => void }>): Overlay =>
  showOverlay((close) => <Content onDismiss={close} />);
