/*
 * Opens sheets from plain function calls and fills them with one of several notices. The specific
 * functions wrap their view in a `ContentFC` and pass it to `ShowRootSheet`, which shows it
 * through `tell`. The view's `onDismiss` is the `leave` of that question, so calling it closes the
 * sheet. As `tell` builds on `ask`, a change of user closes the sheet too.
 */
import type { ComponentType, ReactNode } from 'react';
import type { Theme } from '@/base/theme/theme';
import type { SheetOptions, SnapPoint } from '../sheet/appSheet';
import { tell } from './ask';
import { inTopSheet } from './places';
import { LinkAlertView } from './LinkAlertView';
import type { SheetAction } from '../sheet/SheetFoot';
import { SingleAlertView } from './SingleAlertView';
import { SingleCheckView } from './SingleCheckView';

/**
 * Leaves out `enableBackdrop`, so callers can't set it through these functions.
 */
interface RootSheetOptions extends Omit<SheetOptions, 'enableBackdrop'> {
  ContentFC: ComponentType<{ onDismiss: () => void }>;
  theme: Theme;
  snapPoints: SnapPoint[];
  onClosed?: () => void;
}

/** A sheet above everything, for code that has no view of its own. */
export const ShowRootSheet = ({
  ContentFC,
  theme: _theme,
  snapPoints,
  onClosed,
  ...options
}: RootSheetOptions) =>
  tell(inTopSheet(snapPoints, options), ({ leave }) => <ContentFC onDismiss={leave} />, undefined, onClosed);

interface SingleAlertOptions extends Omit<RootSheetOptions, 'ContentFC'> {
  title: string;
  content: ReactNode;
  actions: SheetAction[];
  scrollable?: boolean;
}

export const ShowRootSheetSingleAlert = ({
  title,
  content,
  actions,
  scrollable,
  ...sheet
}: SingleAlertOptions) => {
  // Decides how the text is laid out. A string goes to `content`, where it gets the text style and
  // scrolls by default; an element goes to `contentNode` as it is, in a fixed frame. `scrollable`
  // overrides both defaults.
  const body = typeof content === 'string' ? { content } : { contentNode: content };
  ShowRootSheet({
    ...sheet,
    ContentFC: ({ onDismiss }) => (
      <SingleAlertView
        theme={sheet.theme}
        title={title}
        {...body}
        actions={actions}
        scrollable={scrollable}
        onDismiss={onDismiss}
      />
    ),
  });
};

/**
 * The buttons close the sheet after their work, but the link only runs `onLink`, so the sheet is
 * still open behind whatever that opens.
 */
export const ShowRootSheetLinkAlert = (
  theme: Theme,
  title: string,
  content: string,
  linkName: string,
  onLink: () => void,
  actions: SheetAction[],
  snapPoints: SnapPoint[],
) =>
  ShowRootSheet({
    theme,
    snapPoints,
    ContentFC: ({ onDismiss }) => (
      <LinkAlertView {...{ theme, title, content, linkName, onLink, actions, onDismiss }} />
    ),
  });

/** Unless told otherwise, it can't be dragged away. */
export const ShowRootSheetCheckAlert = (
  theme: Theme,
  title: string,
  content: string,
  checkTitle: string,
  actions: SheetAction[],
  snapPoints: SnapPoint[],
  dismissOnPanDown = false,
) =>
  ShowRootSheet({
    theme,
    snapPoints,
    dismissOnPanDown,
    ContentFC: ({ onDismiss }) => (
      <SingleCheckView {...{ theme, title, content, checkTitle, actions, onDismiss }} />
    ),
  });
