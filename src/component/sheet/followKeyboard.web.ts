import { useBottomSheetInternal } from '@gorhom/bottom-sheet';
import { useEffect } from 'react';

/** A bar of the browser that comes or goes is lower than any keyboard. */
const lowestKeyboard = 120;
const shown = 1;
const hidden = 2;

/** Browsers don't tell of the keyboard, but of the part of the page that it leaves to be seen. */
export const useFollowKeyboard = () => {
  const { animatedKeyboardState } = useBottomSheetInternal();
  useEffect(() => {
    const view = globalThis.visualViewport;
    if (!view) return undefined;
    const follow = () => {
      // A page that is zoomed in shows less of itself, too.
      const covered = view.scale > 1.01 ? 0 : globalThis.innerHeight - view.height;
      const isShown = covered > lowestKeyboard;
      animatedKeyboardState.set((state) => ({
        ...state,
        status: isShown ? shown : hidden,
        height: isShown ? covered : 0,
        easing: 'easeOut',
        duration: 200,
      }));
    };
    if (view.height < globalThis.innerHeight - lowestKeyboard) follow();
    view.addEventListener('resize', follow);
    return () => view.removeEventListener('resize', follow);
  }, [animatedKeyboardState]);
  return {};
};
