import type { ReactElement } from 'react';
import { EMPTY, Observable } from 'rxjs';
import type { Translate } from '@/base/texts/translate';
import type { Theme } from '@/base/theme/theme';
import type { Overlay } from '../overlay/overlays';
import { type AppSheet, type SnapPoint, StackBottomSheetType } from '../sheet/appSheet';
import { type CommonAlertProps, CommonAlertPage } from './CommonAlertPage';
import { ShowRootSheet } from './ShowRootSheet';

interface Options extends Omit<CommonAlertProps, 'contentScrollable'> {
  /** Stands in place of the content, and may have buttons of its own. */
  contentView?: ReactElement;
  defaultSnapPoints?: SnapPoint[];
}

let shown: Overlay | undefined;

/** Takes the common alert away, if there is one. */
export const destroy = () => {
  shown?.destroy();
  shown = undefined;
};

/**
 * The common alert, above everything. Its one button ends the matter, and so does any other way out of such an alert.
 * Where it is a step of a stream, the stream goes on at once.
 */
export const commonAlertShow = ({
  contentView,
  defaultSnapPoints = ['50%'],
  ...options
}: Options): Observable<never> => {
  const { theme, singleButton = false, confirmActon } = options;
  const cancelAction = options.cancelAction ?? (singleButton ? confirmActon : undefined);
  let isAnswered = false;
  const answer = (action?: () => void) => {
    if (isAnswered) return;
    isAnswered = true;
    action?.();
  };
  const Content = ({ onDismiss }: { onDismiss: () => void }) => {
    const closing = (action?: () => void) => () => {
      onDismiss();
      answer(action);
    };
    return (
      <CommonAlertPage
        {...options}
        content={contentView ?? options.content}
        cancelAction={closing(cancelAction)}
        confirmActon={closing(confirmActon)}
      />
    );
  };
  shown = ShowRootSheet({
    ContentFC: Content,
    theme,
    snapPoints: defaultSnapPoints,
    onClosed: () => answer(singleButton ? cancelAction : undefined),
  });
  return EMPTY;
};

/** The common alert as a sheet: "1" when the user confirms, "0" when not; a sheet that is pulled down does not answer. */
export const CommonAlertSheet = (
  appSheet: AppSheet,
  title: string,
  content: CommonAlertProps['content'],
  $st: Translate,
  theme: Theme,
  cancelTitle?: string,
  confirmTitle?: string,
  snapPoints?: SnapPoint[],
  singleButton?: boolean,
  contentScrollable?: boolean,
): Observable<'0' | '1'> =>
  new Observable((subscriber) => {
    const answer = (text: '0' | '1') => () => {
      appSheet.dismissAll();
      subscriber.next(text);
      subscriber.complete();
    };
    const labels = { title, content, cancelTitle, confirmTitle };
    appSheet.present(
      StackBottomSheetType.custom,
      <CommonAlertPage
        {...labels}
        {...{ $st, theme, singleButton, contentScrollable }}
        cancelAction={answer('0')}
        confirmActon={answer('1')}
      />,
      snapPoints,
    );
  });
