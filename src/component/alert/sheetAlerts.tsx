import { type ReactNode, useEffect, useRef, useState } from 'react';
import { Observable } from 'rxjs';
import { useTheme } from '@/base/theme/styles';
import { useStr } from '@/base/texts/translate';
import { type SnapPoint, StackBottomSheetType, useAppSheet } from '../sheet/appSheet';
import { SheetContentWrap } from '../sheet/SheetContentWrap';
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
  const { conformText, snapPoints = defaultSnapPoints, keyboardDismissible = true, ...view } = options;
  const sheet = useAppSheet();
  const theme = useTheme();
  return {
    present: () => {
      if (keyboardDismissible) keyboardDismiss();
      const button = {
        text: conformText,
        textStyle: { color: '#fff' },
        style: { backgroundColor: theme.primary },
      };
      sheet.present(
        StackBottomSheetType.custom,
        <SingleAlertView {...view} theme={theme} actions={[button]} onDismiss={sheet.dismissAll} />,
        snapPoints,
      );
    },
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
    present: (...given: Arguments) => {
      const cancel = {
        text: cancelText,
        textStyle: { color: theme.c_FF7028_FFFFFF },
        style: { backgroundColor: theme.c_FFF1EA_26282C },
        onPress: () => {
          onCancel?.();
          sheet.dismissAll();
        },
      };
      const confirm = {
        text: conformText,
        textStyle: { color: '#fff' },
        style: { backgroundColor: theme.c_FF7028_2 },
        onPress: () => {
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
export const useConfirmSheet = (options: ConfirmOptions) => {
  const sheet = useAppSheet();
  const theme = useTheme();
  const st = useStr();
  const latest = useRef({ ...options, theme, st });
  useEffect(() => {
    latest.current = { ...options, theme, st };
  });
  const [ask] = useState(
    () => () =>
      new Observable<boolean>((subscriber) => {
        const { snapPoints, st: $st, ...frame } = latest.current;
        const answer = (isYes: boolean) => {
          subscriber.next(isYes);
          subscriber.complete();
        };
        const answerAndClose = (isYes: boolean) => () => {
          answer(isYes);
          sheet.dismissAll();
        };
        sheet.push({
          content: (
            <SheetContentWrap
              {...frame}
              cancelButton={$st('button_cancel')}
              onCancel={answerAndClose(false)}
              confirmButton={$st('trade_enter')}
              onConfirm={answerAndClose(true)}
            />
          ),
          snapPoints,
          dismissCallBack: () => answer(false),
        });
      }),
  );
  return ask;
};
