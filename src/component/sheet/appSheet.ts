import type { ReactElement } from 'react';
import { openedFromOutside$ } from '@/base/route/openedFromOutside';
import { createLiveValue } from '@/base/store/liveValue';
import { userChange$ } from '@/network/user/userChange';

export type SnapPoint = number | `${number}%`;

export interface SheetOptions {
  /** A dimmed backdrop covers the page; a tap on it closes the sheet. */
  enableBackdrop?: boolean;
  /** Dragging the sheet down closes it. */
  dismissOnPanDown?: boolean;
  enableContentPanningGesture?: boolean;
  enableHandlePanningGesture?: boolean;
  /** Only its own buttons close it. */
  isLocked?: boolean;
  /** It is about the app, and stays when its user changes. */
  isForAll?: boolean;
  /** A tap outside does what the back button does: the content may have a question first. */
  asksFirst?: boolean;
}

interface Sheet {
  id: number;
  content: ReactElement;
  /** Its height until it has been measured, and for as long as what it holds scrolls by itself. */
  snapPoints?: SnapPoint[];
  options: SheetOptions;
  onDismiss?: () => void;
  isClosing: boolean;
}

let lastId = 0;
const open = createLiveValue<readonly Sheet[]>([]);

/**
 * Sheets that were presented in the step that still runs. A sheet that answers and then closes must not take along
 * the one that its answer has opened.
 */
const arriving = new Set<number>();

const close = (isClosed: (sheet: Sheet) => boolean) =>
  open.set(open.get().map((sheet) => (isClosed(sheet) ? { ...sheet, isClosing: true } : sheet)));

const frontSheet = () => open.get().findLast((sheet) => !sheet.isClosing);

interface PushedSheet {
  content: ReactElement;
  snapPoints?: SnapPoint[];
  dismissCallBack?: () => void;
}

/** Opens a sheet, and gives the way to close this very one, whatever has been opened since. */
export const openSheet = (
  content: ReactElement,
  snapPoints?: SnapPoint[],
  options: SheetOptions = {},
  onDismiss?: () => void,
) => {
  lastId += 1;
  const id = lastId;
  arriving.add(id);
  queueMicrotask(() => arriving.delete(id));
  open.set([...open.get(), { id, content, snapPoints, options, onDismiss, isClosing: false }]);
  return () => close((sheet) => sheet.id === id);
};

/** The app's stack of bottom sheets. A sheet's close callback runs once, after the sheet has gone. */
export const appSheet = {
  push({ content, snapPoints, dismissCallBack }: PushedSheet) {
    openSheet(content, snapPoints, undefined, dismissCallBack);
  },
  changeSnapPoints(snapPoints: SnapPoint[]) {
    const front = frontSheet();
    open.set(open.get().map((sheet) => (sheet === front ? { ...sheet, snapPoints } : sheet)));
  },
  dismiss() {
    const front = open.get().findLast(({ id, isClosing }) => !isClosing && !arriving.has(id)) ?? frontSheet();
    close((sheet) => sheet === front);
  },
  dismissAll() {
    close(({ id }) => !arriving.has(id));
  },
};

// What a sheet tells is meant for the user who has opened it.
userChange$.subscribe(() => close(({ id, options }) => !options.isForAll && !arriving.has(id)));

/** One that asks first does so now, too. */
const staysFor = ({ isLocked, asksFirst }: SheetOptions) => isLocked || asksFirst;
openedFromOutside$.subscribe(() => close(({ id, options }) => !staysFor(options) && !arriving.has(id)));

/** For the view that draws the stack: a sheet has left the screen. */
export const sheetClosed = (id: number) => {
  const closed = open.get().find((sheet) => sheet.id === id);
  open.set(open.get().filter((sheet) => sheet !== closed));
  closed?.onDismiss?.();
};

/** For the place of the stack: the sheets can't be drawn, which counts as closing them. */
export const discardSheets = () => open.get().forEach(({ id }) => sheetClosed(id));

export const useSheets = open.use;
