import { useEffect, useEffectEvent, useState } from 'react';
import { blockLastPress, useBlockLastPress } from '@/component/button/guardedPress';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';

interface Options {
  isClosedByCaller: boolean;
  onClosed: () => void;
}

/**
 * The life of a sheet:
 *
 * 1. It is rendered below the screen until its content has loaded and has a height. Meanwhile, a loading indicator can appear.
 * 2. `open` makes it rise.
 * 3. It sinks after `close`, or if its caller closes it: `isClosing`. `hasOpened` stays true meanwhile.
 */
export const useSheetPhase = ({ isClosedByCaller, onClosed }: Options) => {
  const [hasOpened, setOpened] = useState(false);
  const [isClosedByUser, setClosedByUser] = useState(false);
  const isClosing = isClosedByCaller || isClosedByUser;
  const handleClosed = useEffectEvent(onClosed);
  // A sheet that is closed in step 1 has no closing animation, after which the view would call `onClosed`.
  useEffect(() => {
    if (isClosing && !hasOpened) handleClosed();
  }, [hasOpened, isClosing]);
  // Ignores the second half of a double tap on the button that has opened or closed the sheet.
  useBlockLastPress(isClosing);
  // Again, as the sheet becomes visible only now.
  useEffect(() => {
    if (hasOpened) blockLastPress();
  }, [hasOpened]);
  const { isLate } = useLoadTimeout(300);
  return {
    hasOpened,
    isClosing,
    isLoadingShown: isLate && !hasOpened,
    open: () => setOpened(true),
    close: () => setClosedByUser(true),
  };
};
