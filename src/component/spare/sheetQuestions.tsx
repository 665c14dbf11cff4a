import { type ReactNode, useState } from 'react';
import { defaultIfEmpty, EMPTY, type Observable, Subscription } from 'rxjs';
import { type Translate, useStr } from '@/base/texts/translate';
import type { Theme } from '@/base/theme/theme';
import { answerAndCloseSheets, ask, tell } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { SheetRadioGroup } from '@/component/choice/choiceList';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { type appSheet, openSheet, type SnapPoint } from '@/component/sheet/appSheet';
import { SheetContentWrap, type SheetContentWrapProps } from '@/component/sheet/SheetContentWrap';
import { SingleAlertView } from './sheetAlerts';

// Spare: pieces of the kit that no page shows today. Pages ask by `ask`, in a sheet.

interface CommonAlert {
  title?: string;
  content?: ReactNode;
  cancelTitle?: string;
  confirmTitle?: string;
  cancelAction?: () => void;
  confirmActon?: () => void;
  /** One button, which ends the matter as a cancel does. */
  singleButton?: boolean;
  contentScrollable?: boolean;
}

/** Yes or no, for a sheet that its buttons' work closes. */
export const CommonAlertPage = (props: CommonAlert) => {
  const st = useStr();
  const { cancelTitle = st('button_cancel'), confirmTitle = st('trade_enter') } = props;
  const { title, content, cancelAction, confirmActon, singleButton, contentScrollable } = props;
  const actions = singleButton
    ? [{ text: confirmTitle, onPress: cancelAction ?? confirmActon }]
    : [
        { text: cancelTitle, onPress: cancelAction },
        { text: confirmTitle, onPress: confirmActon },
      ];
  return <SingleAlertView {...{ title, content, actions }} scrollable={contentScrollable} />;
};

interface CommonAlertOptions extends CommonAlert {
  /** Stands in place of the content, and may have buttons of its own. */
  contentView?: ReactNode;
  defaultSnapPoints?: SnapPoint[];
}

const nothing = () => {};
let shown = Subscription.EMPTY;

/** Takes the common alert away. */
export const destroy = () => shown.unsubscribe();

/** Any way out of an alert with one button ends the matter. A stream that shows one as a step goes on at once. */
export const commonAlertShow = (options: CommonAlertOptions): Observable<never> => {
  const { contentView, defaultSnapPoints, singleButton = false, confirmActon = nothing } = options;
  const { cancelAction = singleButton ? confirmActon : nothing, content } = options;
  shown = tell(
    inSheet(defaultSnapPoints),
    ({ answer }) => (
      <CommonAlertPage
        {...options}
        content={contentView ?? content}
        cancelAction={answer(cancelAction)}
        confirmActon={answer(confirmActon)}
      />
    ),
    { kind: 'common', ifLeft: singleButton ? cancelAction : undefined },
  );
  return EMPTY;
};

/** "1" when the user confirms, "0" when not; one that is pulled down ends without an answer. */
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
  ask<'0' | '1'>(inSheet(snapPoints), ({ answer }) => (
    <CommonAlertPage
      {...{ title, content, cancelTitle, confirmTitle, singleButton, contentScrollable }}
      cancelAction={answerAndCloseSheets(answer('0'))}
      confirmActon={answerAndCloseSheets(answer('1'))}
    />
  ));

interface ConfirmOptions {
  title: string;
  content: ReactNode;
  snapPoints: SnapPoint[];
}

const askToConfirm = ({ snapPoints, ...frame }: ConfirmOptions): Observable<boolean> =>
  ask<boolean>(
    inSheet(snapPoints),
    ({ answer }) => (
      <CommonAlertPage
        {...frame}
        cancelAction={answerAndCloseSheets(answer(false))}
        confirmActon={answerAndCloseSheets(answer(true))}
      />
    ),
    { ifLeft: false },
  );

/** Yes or no; going away means no. */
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
  const [chosen, setChosen] = useState(defaultKey);
  return (
    <SingleAlertView
      {...{ title, content }}
      actions={[
        { text: st('trade_cancel'), onPress: onCancel },
        { text: st('trade_enter'), disabled: chosen === '', onPress: () => onSubmit(chosen) },
      ]}
    >
      <SheetRadioGroup
        data={items.map(({ key, name }) => ({ type: key, title: name }))}
        defaultType={chosen}
        itemOnPress={({ type }) => setChosen(type)}
      />
    </SingleAlertView>
  );
};

/** One of several options: its key, or nothing when the user goes away without a choice. */
export const SelectorSheet = (
  _appSheet: typeof appSheet,
  title: string,
  content: string,
  items: Item[],
  defaultKey?: string,
  snapHeight = 433,
): Observable<string | undefined> =>
  ask<string>(inSheet([snapHeight]), ({ answer, leave }) => (
    <SheetSelectorContainer
      {...{ title, content, items, defaultKey }}
      onSubmit={(key) => answer(key)()}
      onCancel={leave}
    />
  )).pipe(defaultIfEmpty(undefined));

interface TextSheet extends SheetContentWrapProps {
  snapPoints?: SnapPoint[];
}

/** A sheet with a text. Its caller closes it. */
export const useAdjustTextSheet =
  () =>
  ({ snapPoints = ['60%'], ...content }: TextSheet) => {
    openSheet(<SheetContentWrap {...content} />, snapPoints);
  };
