import type { ReactElement } from 'react';
import { EMPTY, type Observable, Subscription } from 'rxjs';
import type { Translate } from '@/base/texts/translate';
import type { Theme } from '@/base/theme/theme';
import type { AppSheet, SnapPoint } from '../sheet/appSheet';
import { ask, tell, thenAll } from './ask';
import { inSheet, inTopSheet } from './places';
import { CommonAlertPage, type CommonAlertProps } from './CommonAlertPage';

interface Options extends Omit<CommonAlertProps, 'contentScrollable'> {
  /** Stands in place of the content, and may have buttons of its own. */
  contentView?: ReactElement;
  defaultSnapPoints?: SnapPoint[];
}

let open = new Subscription();

/** Takes the common alert away, however many there are. */
export const destroy = () => {
  open.unsubscribe();
  open = new Subscription();
};

const nothing = () => {};

/**
 * The common alert, above everything. Its one button ends the matter, and so does any other way out of such an alert.
 * Where it is a step of a stream, the stream goes on at once.
 */
export const commonAlertShow = ({
  contentView,
  defaultSnapPoints = ['50%'],
  ...options
}: Options): Observable<never> => {
  const { singleButton = false, confirmActon = nothing } = options;
  const cancelAction = options.cancelAction ?? (singleButton ? confirmActon : nothing);
  const shown = tell(
    inTopSheet(defaultSnapPoints),
    ({ answer }) => (
      <CommonAlertPage
        {...options}
        content={contentView ?? options.content}
        cancelAction={answer(cancelAction)}
        confirmActon={answer(confirmActon)}
      />
    ),
    { ifLeft: singleButton ? cancelAction : undefined },
  );
  open.add(shown.destroy);
  return EMPTY;
};

/**
 * The common alert as a sheet: "1" when the user confirms, "0" when not; one that is pulled down ends without an
 * answer.
 */
export const CommonAlertSheet = (
  _appSheet: AppSheet,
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
  ask<'0' | '1'>(inSheet(snapPoints), ({ answer }) => (
    <CommonAlertPage
      {...{ title, content, $st, theme, cancelTitle, confirmTitle, singleButton, contentScrollable }}
      cancelAction={thenAll(answer('0'))}
      confirmActon={thenAll(answer('1'))}
    />
  ));
