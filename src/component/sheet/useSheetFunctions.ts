import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { deepLinkOpened$ } from '@/base/route/deepLinkOpened';
import { onBackButton } from '@/platform/page/backButton';
import type { SheetOptions } from './appSheet';
import type { SheetFunctions } from './sheetContext';

interface Options extends Required<Pick<SheetOptions, 'isLocked' | 'asksFirst'>> {
  /** The back button closes the sheet, unless the content handles it. */
  closesOnBack: boolean;
  isClosing: boolean;
  /** Closes the sheet without asking. */
  close: () => void;
}

/** Handles everything by which the user can close a sheet, and creates the functions for its content. */
export const useSheetFunctions = ({ isLocked, asksFirst, closesOnBack, isClosing, close }: Options) => {
  /** Number of views that prevent dragging the sheet. */
  const [holdCount, setHoldCount] = useState(0);
  const backHandlers = useRef<(() => boolean)[]>([]);
  /** Handles a tap outside. With `asksFirst`, the content's handler for the back button can ask for confirmation first. */
  const requestClose = () => {
    const askContent = asksFirst ? backHandlers.current.at(-1) : undefined;
    if (askContent) askContent();
    else close();
  };
  // Created once, as `isLocked` and `asksFirst` never change.
  const [sheetFunctions] = useState<SheetFunctions>(() => ({
    addBackHandler: (handler) => {
      const handlers = backHandlers.current;
      handlers.push(handler);
      return () => void handlers.splice(handlers.lastIndexOf(handler), 1);
    },
    close,
    requestClose: isLocked ? undefined : requestClose,
    preventDragging: () => {
      setHoldCount((count) => count + 1);
      return () => setHoldCount((count) => count - 1);
    },
  }));
  /** Returns false to pass the back button on to the page below. */
  const goBack = () => {
    if (isClosing) return false;
    const handler = backHandlers.current.at(-1);
    if (handler) return handler();
    // A locked sheet stays open, but keeps the event from the page below.
    if (closesOnBack && !isLocked) close();
    return closesOnBack;
  };
  const handleBackButton = useEffectEvent(goBack);
  useEffect(() => onBackButton(() => handleBackButton()), []);
  // A link has opened a page below: the content may ask before the sheet closes. `appSheet` closes sheets that don't ask.
  useEffect(() => {
    if (!asksFirst) return undefined;
    const opening = deepLinkOpened$.subscribe(() => handleBackButton());
    return () => opening.unsubscribe();
  }, [asksFirst]);
  return { sheetFunctions, goBack, isDraggable: holdCount === 0 };
};
