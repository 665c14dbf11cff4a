// Spare: questions in sheets. They are part of the component library, but no page uses them at present.
//
// Three of them ask the user to confirm something, and show the same `CommonAlertPage`:
// - `commonAlertShow`: opens immediately, and calls functions
// - `CommonAlertSheet`: emits "1" or "0", and nothing if the user drags the sheet down
// - `useConfirmSheet`: emits true or false, which is also the answer if the user drags the sheet down
//
// Parameters such as `_theme` are ignored, as sheets always use the current theme and language. Of the `snapPoints`, which are heights
// of the sheet, only the first one counts.

import { type ReactNode, useState } from 'react';
import { defaultIfEmpty, EMPTY, type Observable, Subscription } from 'rxjs';
import { type Translate, useStr } from '@/base/texts/translate';
import type { Theme } from '@/base/theme/theme';
import { presentInSheet } from '@/component/alert/presenters';
import { runAndCloseSheets, showDialog, showQuestion } from '@/component/alert/showQuestion';
import { SheetRadioGroup } from '@/component/choice/choiceList';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { type appSheet, openSheet, type SnapPoint } from '@/component/sheet/appSheet';
import { SheetContentWrap, type SheetContentWrapProps } from '@/component/sheet/SheetContentWrap';
import { SingleAlertView } from './sheetAlerts';

interface CommonAlert {
  title?: string;
  content?: ReactNode;
  cancelTitle?: string;
  confirmTitle?: string;
  cancelAction?: () => void;
  confirmActon?: () => void;
  /**
   * Shows only one button, with `confirmTitle`. As the user has no choice, it only closes the question. So it calls `cancelAction`, or
   * `confirmActon` if that is missing.
   */
  singleButton?: boolean;
  contentScrollable?: boolean;
}

/** A yes-or-no question for a sheet. Its actions have to close the sheet. */
export const CommonAlertPage = (props: CommonAlert) => {
  const st = useStr();
  const { cancelTitle = st('button_cancel'), confirmTitle = st('trade_enter') } = props;
  const { title, content, cancelAction, confirmActon, singleButton, contentScrollable } = props;
  const onlyButton = { text: confirmTitle, onPress: cancelAction ?? confirmActon };
  const bothButtons = [
    { text: cancelTitle, onPress: cancelAction },
    { text: confirmTitle, onPress: confirmActon },
  ];
  const actions = singleButton ? [onlyButton] : bothButtons;
  return <SingleAlertView {...{ title, content, actions }} scrollable={contentScrollable} />;
};

interface CommonAlertOptions extends CommonAlert {
  /** Replaces the content, and may contain its own buttons. */
  contentView?: ReactNode;
  defaultSnapPoints?: SnapPoint[];
}

const noop = () => {};
let openAlert = Subscription.EMPTY;

/** Closes the alert of `commonAlertShow`. */
export const destroy = () => openAlert.unsubscribe();

/**
 * Shows an alert whose buttons call the given actions, and replaces the previous one. With one button, closing the alert in any
 * way counts as pressing the button. The returned observable emits nothing.
 */
export const commonAlertShow = (options: CommonAlertOptions): Observable<never> => {
  const { contentView, defaultSnapPoints, singleButton = false, confirmActon = noop } = options;
  const { cancelAction = singleButton ? confirmActon : noop, content } = options;
  // Each button closes the alert. `showDialog` then runs the action that was passed to `answerWith`.
  openAlert = showDialog(
    presentInSheet({ scrollingHeight: defaultSnapPoints?.[0] }),
    ({ answerWith }) => (
      <CommonAlertPage
        {...options}
        content={contentView ?? content}
        cancelAction={answerWith(cancelAction)}
        confirmActon={answerWith(confirmActon)}
      />
    ),
    { kind: 'common', answerIfClosed: singleButton ? cancelAction : undefined },
  );
  return EMPTY;
};

/** Emits "1" if the user confirms, and "0" if not or if there is a single button. Each button also closes all other sheets. */
export const CommonAlertSheet = (
  _appSheet: typeof appSheet,
  title: string,
  content: ReactNode,
  _st: Translate,
  _theme: Theme,
  cancelTitle?: string,
  confirmTitle?: string,
  snapPoints?: SnapPoint[],
  singleButton?: boolean,
  contentScrollable?: boolean,
): Observable<'0' | '1'> =>
  showQuestion<'0' | '1'>(presentInSheet({ scrollingHeight: snapPoints?.[0] }), ({ answerWith }) => (
    <CommonAlertPage
      {...{ title, content, cancelTitle, confirmTitle, singleButton, contentScrollable }}
      cancelAction={runAndCloseSheets(answerWith('0'))}
      confirmActon={runAndCloseSheets(answerWith('1'))}
    />
  ));

interface ConfirmOptions {
  title: string;
  content: ReactNode;
  snapPoints: SnapPoint[];
}

const askToConfirm = ({ snapPoints, ...frame }: ConfirmOptions): Observable<boolean> =>
  showQuestion<boolean>(
    presentInSheet({ scrollingHeight: snapPoints[0] }),
    ({ answerWith }) => (
      <CommonAlertPage
        {...frame}
        cancelAction={runAndCloseSheets(answerWith(false))}
        confirmActon={runAndCloseSheets(answerWith(true))}
      />
    ),
    { answerIfClosed: false },
  );

/** Emits true if the user confirms, and false if not. Each button also closes all other sheets. */
export const useConfirmSheet = (options: ConfirmOptions) => useStableCallback(() => askToConfirm(options));

interface Item {
  key: string;
  name: string;
}

interface SelectorProps {
  title: string;
  content: string;
  items: Item[];
  defaultKey?: string;
  onSubmit: (key: string) => void;
  onCancel: () => void;
}

const SheetSelectorContainer = (props: SelectorProps) => {
  const { title, content, items, defaultKey = '', onSubmit, onCancel } = props;
  const st = useStr();
  const [selectedKey, setSelectedKey] = useState(defaultKey);
  return (
    <SingleAlertView
      {...{ title, content }}
      actions={[
        { text: st('trade_cancel'), onPress: onCancel },
        { text: st('trade_enter'), disabled: selectedKey === '', onPress: () => onSubmit(selectedKey) },
      ]}
    >
      <SheetRadioGroup
        data={items.map(({ key, name }) => ({ type: key, title: name }))}
        defaultType={selectedKey}
        itemOnPress={({ type }) => setSelectedKey(type)}
      />
    </SingleAlertView>
  );
};

/** Lets the user select one of several options. Emits its key, or undefined if the sheet is closed without a selection. */
export const SelectorSheet = (
  _appSheet: typeof appSheet,
  title: string,
  content: string,
  items: Item[],
  defaultKey?: string,
  snapHeight = 433,
): Observable<string | undefined> =>
  showQuestion<string>(presentInSheet({ scrollingHeight: snapHeight }), ({ answer, close }) => (
    <SheetSelectorContainer {...{ title, content, items, defaultKey }} onSubmit={answer} onCancel={close} />
  )).pipe(defaultIfEmpty(undefined));

interface TextSheet extends SheetContentWrapProps {
  snapPoints?: SnapPoint[];
}

/** A sheet with a text. It is closed by its caller. */
export const useAdjustTextSheet =
  () =>
  ({ snapPoints = ['60%'], ...content }: TextSheet) => {
    openSheet(<SheetContentWrap {...content} />, { scrollingHeight: snapPoints[0] });
  };
