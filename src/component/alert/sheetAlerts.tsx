/*
 * Hooks that ask or explain something in a bottom sheet. The first two return `present` and
 * `dismiss` and hand a `SingleAlertView` to the app's sheets, with results going to callbacks. The
 * confirm hook instead returns a function whose observable opens a sheet on each subscription and
 * emits a boolean. Sheets of the first two share the `custom` type and, like their default height,
 * are set up anew with each `present`.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { defer, type Observable } from 'rxjs';
import { useTheme } from '@/base/theme/styles';
import { useStr } from '@/base/texts/translate';
import { type SnapPoint, StackBottomSheetType, useAppSheet } from '../sheet/appSheet';
import { SheetContentWrap } from '../sheet/SheetContentWrap';
import { ask, thenAll } from './ask';
import { inSheet } from './places';
import { keyboardDismiss } from './keyboardDismiss';
import { SingleAlertView } from './SingleAlertView';

const defaultSnapPoints: SnapPoint[] = [450];

interface TooltipOptions {
  title?: string;
  content?: string;
  contentNode?: ReactNode;
  conformText: string;
  scrollable?: boolean;
  snapPoints?: SnapPoint[];
  keyboardDismissible?: boolean;
}

/** An explanation with one button. */
export const useTooltipSheet = (options: TooltipOptions) => {
  // What remains in `view` is spread onto the alert, so an option that the view shouldn't receive
  // has to be taken out here.
  const { conformText, snapPoints = defaultSnapPoints, keyboardDismissible = true, ...view } = options;
  const sheet = useAppSheet();
  const theme = useTheme();
  return {
    present: () => {
      if (keyboardDismissible) keyboardDismiss();
      sheet.present(
        StackBottomSheetType.custom,
        <SingleAlertView
          {...view}
          theme={theme}
          actions={[{ text: conformText }]}
          onDismiss={sheet.dismissAll}
        />,
        snapPoints,
      );
    },
    // Names the `custom` type alone, whereas the sheet's own button calls `dismissAll`.
    dismiss: () => sheet.dismiss(StackBottomSheetType.custom),
  };
};

interface SingleAlertOptions<Arguments extends unknown[]> {
  title?: string;
  content?: string;
  contentNode?: ReactNode;
  conformText: string;
  cancelText: string;
  onConform?: (...given: Arguments) => void;
  onCancel?: () => void;
  /** The sheet stays as long as it says no. */
  onValidate?: () => boolean;
  snapPoints?: SnapPoint[];
}

/** A question that is only answered with yes once all is right. */
export const useSingleAlertSheet = <Arguments extends unknown[]>(options: SingleAlertOptions<Arguments>) => {
  const { title, content, contentNode, conformText, cancelText, snapPoints = defaultSnapPoints } = options;
  const { onConform, onCancel, onValidate } = options;
  const sheet = useAppSheet();
  const theme = useTheme();
  return {
    // The arguments are kept for this one showing: after `present('7')`, confirming calls
    // `onConform('7')`.
    present: (...given: Arguments) => {
      const cancel = {
        text: cancelText,
        onPress: () => {
          onCancel?.();
          sheet.dismissAll();
        },
      };
      const confirm = {
        text: conformText,
        onPress: () => {
          // A no from `onValidate` returns before anything runs, so the user can correct the input
          // and press again. Without `onValidate`, confirming goes straight through.
          if (onValidate && !onValidate()) return;
          onConform?.(...given);
          sheet.dismissAll();
        },
      };
      sheet.present(
        StackBottomSheetType.custom,
        <SingleAlertView
          {...{ theme, title, content, contentNode }}
          actions={[cancel, confirm]}
          onDismiss={() => {}}
        />,
        snapPoints,
      );
    },
    dismiss: () => sheet.dismissAll(),
  };
};

interface ConfirmOptions {
  title: string;
  content: ReactNode;
  snapPoints: SnapPoint[];
}

/** Yes or no; going away means no. The function stays the same while the page lives, and asks what was said last. */
export const useConfirmSheet = (options: ConfirmOptions): (() => Observable<boolean>) => {
  const theme = useTheme();
  const st = useStr();
  const latest = useRef({ ...options, theme, st });
  // Has no dependency list, so it runs after every render and the ref keeps up with the latest
  // options, theme and translation.
  useEffect(() => {
    latest.current = { ...options, theme, st };
  });
  // The outer arrow is only the initializer of the state; the inner one is stored and returned
  // unchanged on every render. It therefore must read through `latest`, as options used directly
  // would stay those of the first render.
  const [askNow] = useState(
    () => () =>
      defer(() => {
        // Read on subscription, not when the observable is created: if the title changes from A to
        // B in between, the sheet shows B. An open sheet keeps the `frame` it started with.
        const { snapPoints, st: $st, ...frame } = latest.current;
        return ask(
          inSheet(snapPoints),
          ({ answer }) => (
            <SheetContentWrap
              {...frame}
              cancelButton={$st('button_cancel')}
              onCancel={thenAll(answer(false))}
              confirmButton={$st('trade_enter')}
              onConfirm={thenAll(answer(true))}
            />
          ),
          { ifLeft: false },
        );
      }),
  );
  return askNow;
};
