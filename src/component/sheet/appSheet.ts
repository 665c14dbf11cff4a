import { type ReactElement, useSyncExternalStore } from 'react';

export type SnapPoint = number | `${number}%`;

interface SheetOptions {
  /** A dimmed backdrop covers the page; a tap on it closes the sheet. */
  enableBackdrop?: boolean;
  /** Dragging the sheet down closes it. */
  dismissOnPanDown?: boolean;
  enableContentPanningGesture?: boolean;
  enableHandlePanningGesture?: boolean;
}

export interface Sheet {
  id: number;
  content: ReactElement;
  snapPoints: SnapPoint[];
  options: SheetOptions;
  onDismiss?: () => void;
  isClosing: boolean;
}

export enum StackBottomSheetType {
  custom = 'custom',
}

let sheets: readonly Sheet[] = [];
let lastId = 0;
const listeners = new Set<() => void>();

const change = (next: readonly Sheet[]) => {
  sheets = next;
  for (const listener of listeners) listener();
};

const close = (isClosed: (sheet: Sheet) => boolean) =>
  change(sheets.map((sheet) => (isClosed(sheet) ? { ...sheet, isClosing: true } : sheet)));

const frontSheet = () => sheets.findLast((sheet) => !sheet.isClosing);

interface PushedSheet {
  content: ReactElement;
  snapPoints: SnapPoint[];
  dismissCallBack?: () => void;
}

/** The app's stack of bottom sheets. A sheet's close callback runs once, after the sheet has gone. */
export const appSheet = {
  present(
    _type: StackBottomSheetType,
    content: ReactElement,
    snapPoints: SnapPoint[] = ['50%'],
    options: SheetOptions = {},
    onDismiss?: () => void,
  ) {
    lastId += 1;
    change([...sheets, { id: lastId, content, snapPoints, options, onDismiss, isClosing: false }]);
  },
  push({ content, snapPoints, dismissCallBack }: PushedSheet) {
    appSheet.present(StackBottomSheetType.custom, content, snapPoints, undefined, dismissCallBack);
  },
  changeSnapPoints(snapPoints: SnapPoint[]) {
    const front = frontSheet();
    change(sheets.map((sheet) => (sheet === front ? { ...sheet, snapPoints } : sheet)));
  },
  dismiss(_type: StackBottomSheetType = StackBottomSheetType.custom) {
    const front = frontSheet();
    close((sheet) => sheet === front);
  },
  dismissAll() {
    close(() => true);
  },
};

export type AppSheet = typeof appSheet;

export const useAppSheet = (): AppSheet => appSheet;

/** For the view that draws the stack: a sheet has left the screen. */
export const sheetClosed = (id: number) => {
  const closed = sheets.find((sheet) => sheet.id === id);
  change(sheets.filter((sheet) => sheet !== closed));
  closed?.onDismiss?.();
};

const subscribe = (listener: () => void) => {
  listeners.add(listener);
  return () => listeners.delete(listener);
};

export const useSheets = () => useSyncExternalStore(subscribe, () => sheets);
