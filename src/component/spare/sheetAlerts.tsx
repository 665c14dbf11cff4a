// Spare: no page uses these alerts in sheets at present, but they belong to the interface of this area, so they are kept. Pages
// open a `SheetFrame` with `openSheet` instead.

import type { ComponentType, ReactNode } from 'react';
import { Image, type ImageSourcePropType, Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import type { Presenter } from '@/component/alert/presenters';
import { runAndCloseSheets, showDialog } from '@/component/alert/showQuestion';
import type { ButtonAction } from '@/component/button/ButtonRow';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { UncontrolledCheckbox } from '@/component/choice/UncontrolledCheckbox';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { appSheet, openSheet, type SheetOptions, type SnapPoint } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SheetTitle } from '@/component/sheet/SheetTitle';

interface Notice {
  /** A text or a custom header. */
  title?: ReactNode;
  content?: ReactNode;
  /** Replaces `content`. */
  contentNode?: ReactNode;
  /** False if the content contains its own list. */
  scrollable?: boolean;
}

interface NoticeWithActions extends Notice {
  actions: ButtonAction[];
}

interface Closable {
  onDismiss?: () => void;
}

interface ViewProps extends NoticeWithActions, Closable {
  /** Shown below the content. */
  children?: ReactNode;
}

/** The layout of all alerts in sheets. With `onDismiss`, each button closes the sheet after its own action. */
export const SingleAlertView = (props: ViewProps) => {
  const { title, content, contentNode = content, scrollable = true, actions, onDismiss, children } = props;
  const style = useStyle(styles);
  return (
    <SheetFrame
      title={title}
      isFixed={!scrollable}
      actions={actions.map((action) => ({
        ...action,
        onPress: () => {
          action.onPress?.();
          onDismiss?.();
        },
      }))}
    >
      {children ? (
        // `SheetFrame` only styles a text without other children, so this one has its own style.
        <View style={style.parts}>
          {contentNode !== '' && <Text style={style.text}>{contentNode}</Text>}
          {children}
        </View>
      ) : (
        contentNode
      )}
    </SheetFrame>
  );
};

interface LinkAlert extends NoticeWithActions {
  linkName: string;
  onLink: () => void;
}

export const LinkAlertView = ({ linkName, onLink, ...alert }: LinkAlert & Closable) => {
  const style = useStyle(styles);
  return (
    <SingleAlertView {...alert}>
      <TouchableOpacity role="link" onPress={onLink} style={style.link}>
        <Text style={style.linkText}>{linkName}</Text>
      </TouchableOpacity>
    </SingleAlertView>
  );
};

/** The checkbox is only a reminder: neither the caller nor the buttons use its state. */
interface CheckAlert extends NoticeWithActions {
  checkTitle: string;
}

export const SingleCheckView = ({ checkTitle, ...alert }: CheckAlert & Closable) => (
  <SingleAlertView {...alert}>
    <UncontrolledCheckbox label={checkTitle} onChange={() => {}} />
  </SingleAlertView>
);

interface RootSheet extends SheetOptions {
  ContentFC: ComponentType<{ onDismiss: () => void }>;
  /** Only the first one is used, as the `scrollingHeight`. */
  snapPoints: SnapPoint[];
}

/** Opens a sheet from code outside of components. */
export const ShowRootSheet = ({ ContentFC, snapPoints, ...options }: RootSheet) => {
  const place: Presenter = (view, onLeft) =>
    openSheet(view, { scrollingHeight: snapPoints[0], ...options }, onLeft);
  showDialog(place, ({ close }) => <ContentFC onDismiss={close} />);
};

type RootAlert = NoticeWithActions & Omit<RootSheet, 'ContentFC'>;

export const ShowRootSheetSingleAlert = ({
  title,
  content,
  contentNode,
  actions,
  scrollable,
  ...sheet
}: RootAlert): void =>
  ShowRootSheet({
    ...sheet,
    ContentFC: (closable) => (
      <SingleAlertView {...{ title, content, contentNode, actions, scrollable }} {...closable} />
    ),
  });

/** `_theme` is ignored, here and in the next function: sheets use the current theme. */
export const ShowRootSheetLinkAlert = (
  _theme: Theme,
  title: string,
  content: string,
  linkName: string,
  onLink: () => void,
  actions: ButtonAction[],
  snapPoints: SnapPoint[],
) =>
  ShowRootSheet({
    snapPoints,
    ContentFC: (closable) => (
      <LinkAlertView {...{ title, content, linkName, onLink, actions }} {...closable} />
    ),
  });

/** By default, the sheet can't be closed by dragging. */
export const ShowRootSheetCheckAlert = (
  _theme: Theme,
  title: string,
  content: string,
  checkTitle: string,
  actions: ButtonAction[],
  snapPoints: SnapPoint[],
  dismissOnPanDown = false,
) =>
  ShowRootSheet({
    snapPoints,
    dismissOnPanDown,
    ContentFC: (closable) => <SingleCheckView {...{ title, content, checkTitle, actions }} {...closable} />,
  });

interface Banner extends NoticeWithActions {
  img: ImageSourcePropType;
  imgWidth: number;
  imgHeight: number;
}

/** A notice with a picture above it. */
export const ShowRootBannerAlert = (
  { img, imgWidth: width, imgHeight: height, title, ...alert }: Banner,
  snapPoints: SnapPoint[],
) => {
  const header = (
    <>
      <Image
        accessible={false}
        source={img}
        resizeMode="contain"
        style={{ width, height, alignSelf: 'center' }}
      />
      <SheetTitle title={title} />
    </>
  );
  ShowRootSheetSingleAlert({ ...alert, title: header, snapPoints });
};

interface TooltipOptions extends Notice {
  conformText: string;
  snapPoints?: SnapPoint[];
  /** Hides the keyboard before the sheet opens. Default: true. */
  keyboardDismissible?: boolean;
}

const showTooltip = (options: TooltipOptions) => {
  const { conformText, snapPoints = [450], keyboardDismissible = true, ...notice } = options;
  if (keyboardDismissible) keyboardDismiss();
  openSheet(
    <SingleAlertView {...notice} actions={[{ text: conformText }]} onDismiss={appSheet.dismissAll} />,
    { scrollingHeight: snapPoints[0] },
  );
};

/** An explanation with one button. */
export const useTooltipSheet = (options: TooltipOptions) => ({
  present: useStableCallback(() => showTooltip(options)),
  dismiss: appSheet.dismiss,
});

interface SingleAlertOptions<Args extends unknown[]> extends Notice {
  conformText: string;
  cancelText: string;
  /** Called with the arguments of `present`. */
  onConform?: (...args: Args) => void;
  onCancel?: () => void;
  /** The sheet stays open while this returns false. */
  onValidate?: () => boolean;
  snapPoints?: SnapPoint[];
}

const showSingleAlert = <Args extends unknown[]>(options: SingleAlertOptions<Args>, ...args: Args) => {
  const { conformText, cancelText, onConform, onCancel, onValidate, snapPoints = [450], ...notice } = options;
  const confirm = runAndCloseSheets(() => onConform?.(...args));
  const actions = [
    { text: cancelText, onPress: runAndCloseSheets(() => onCancel?.()) },
    { text: conformText, onPress: () => onValidate?.() !== false && confirm() },
  ];
  openSheet(<SingleAlertView {...notice} actions={actions} />, { scrollingHeight: snapPoints[0] });
};

/** A question that can only be confirmed when the validation succeeds. */
export const useSingleAlertSheet = <Args extends unknown[]>(options: SingleAlertOptions<Args>) => ({
  present: useStableCallback((...args: Args) => showSingleAlert(options, ...args)),
  dismiss: appSheet.dismissAll,
});

const styles = createStyles((t) => ({
  parts: { gap: 12 },
  text: { ...font.body, color: t.secondary },
  link: { minHeight: 44, alignSelf: 'flex-start', justifyContent: 'center' },
  linkText: { ...font.body, color: t.link },
}));
