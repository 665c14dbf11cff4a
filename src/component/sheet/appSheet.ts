import type { ReactElement } from 'react';
import { deepLinkOpened$ } from '@/base/route/deepLinkOpened';
import { createLiveValue } from '@/base/store/liveValue';
import { userChange$ } from '@/network/user/userChange';

export type SnapPoint = number | `${number}%`;

export interface SheetOptions {
  /** Height of content that scrolls by itself, 85% by default. All other content is measured. */
  scrollingHeight?: SnapPoint;
  /** A dimmed backdrop covers the page; a tap on it closes the sheet. Default: true. */
  enableBackdrop?: boolean;
  /** Dragging the sheet down closes it. Default: true, unless `asksFirst` or `isLocked` is set. */
  dismissOnPanDown?: boolean;
  /** Dragging the content moves the sheet. Default: true. */
  enableContentPanningGesture?: boolean;
  /** Dragging the handle moves the sheet. Default: true. */
  enableHandlePanningGesture?: boolean;
  /** The user can only close it by its own buttons. */
  isLocked?: boolean;
  /** Stays open after a sign-out. */
  isKeptAfterSignOut?: boolean;
  /** A tap outside acts like the back button, so that the content can ask for confirmation. */
  asksFirst?: boolean;
}

interface Sheet {
  id: number;
  content: ReactElement;
  options: SheetOptions;
  onDismiss?: () => void;
  /** The view hides the sheet, and then calls `sheetClosed`. */
  isClosing: boolean;
}

let lastId = 0;
const sheetStack = createLiveValue<readonly Sheet[]>([]);

/**
 * Sheets opened in the current synchronous step. `dismiss`, `dismissAll`, links and sign-outs spare them. For example, a button calls
 * `onConfirm`, which opens the next sheet, and then `dismiss`, which is meant for the sheet of the button.
 */
const justOpened = new Set<number>();

const close = (shouldClose: (sheet: Sheet) => boolean) =>
  sheetStack.set(
    sheetStack.get().map((sheet) => (shouldClose(sheet) ? { ...sheet, isClosing: true } : sheet)),
  );

const frontSheet = () => sheetStack.get().findLast((sheet) => !sheet.isClosing);

interface PushedSheet {
  content: ReactElement;
  /** Only the first one is used, as the `scrollingHeight`. */
  snapPoints?: SnapPoint[];
  dismissCallBack?: () => void;
}

/** Opens a sheet. Returns a function that closes it, even if others were opened on top. */
export const openSheet = (content: ReactElement, options: SheetOptions = {}, onDismiss?: () => void) => {
  lastId += 1;
  const id = lastId;
  justOpened.add(id);
  queueMicrotask(() => justOpened.delete(id));
  sheetStack.set([...sheetStack.get(), { id, content, options, onDismiss, isClosing: false }]);
  return () => close((sheet) => sheet.id === id);
};

/**
 * The app's stack of bottom sheets. `push` opens one like `openSheet`, which has more options. `dismissCallBack` runs once, after
 * the sheet has disappeared.
 */
export const appSheet = {
  push({ content, snapPoints, dismissCallBack }: PushedSheet) {
    openSheet(content, { scrollingHeight: snapPoints?.[0] }, dismissCallBack);
  },
  /** Changes the height of the sheet in front. Only the first value is used. */
  changeSnapPoints([scrollingHeight]: SnapPoint[]) {
    const front = frontSheet();
    const resize = (sheet: Sheet) => ({ ...sheet, options: { ...sheet.options, scrollingHeight } });
    sheetStack.set(sheetStack.get().map((sheet) => (sheet === front ? resize(sheet) : sheet)));
  },
  /** Closes the sheet in front. One that was opened just now is only closed if there is no other: see `justOpened`. */
  dismiss() {
    const front =
      sheetStack.get().findLast(({ id, isClosing }) => !isClosing && !justOpened.has(id)) ?? frontSheet();
    close((sheet) => sheet === front);
  },
  dismissAll() {
    close(({ id }) => !justOpened.has(id));
  },
};

// The content belongs to the user who opened the sheet.
userChange$.subscribe(() => close(({ id, options }) => !options.isKeptAfterSignOut && !justOpened.has(id)));

/** Links close open sheets, except for locked ones, and those that ask for confirmation. */
const staysOpen = ({ isLocked, asksFirst }: SheetOptions) => isLocked || asksFirst;
deepLinkOpened$.subscribe(() => close(({ id, options }) => !staysOpen(options) && !justOpened.has(id)));

/** Called by the view of the stack once a sheet has disappeared. */
export const sheetClosed = (id: number) => {
  const closed = sheetStack.get().find((sheet) => sheet.id === id);
  sheetStack.set(sheetStack.get().filter((sheet) => sheet !== closed));
  closed?.onDismiss?.();
};

/** Called if the stack can't be rendered: closes all sheets. */
export const discardSheets = () => sheetStack.get().forEach(({ id }) => sheetClosed(id));

export const useSheets = sheetStack.use;
