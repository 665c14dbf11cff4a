import { useBottomSheetInternal } from '@gorhom/bottom-sheet';
import { useEffect } from 'react';

/** Minimum height in pixels, to ignore browser bars that appear or disappear. */
const minKeyboardHeight = 120;
// Keyboard states of the library.
const visible = 1;
const hidden = 2;

/** Browsers don't report the keyboard, so derives its height from the visible part of the page. */
export const useFollowKeyboard = () => {
  const { animatedKeyboardState } = useBottomSheetInternal();
  useEffect(() => {
    const view = globalThis.visualViewport;
    if (!view) return undefined;
    const updateKeyboard = () => {
      // Zooming also reduces the visible part.
      const coveredHeight = view.scale > 1.01 ? 0 : globalThis.innerHeight - view.height;
      const isShown = coveredHeight > minKeyboardHeight;
      animatedKeyboardState.set((state) => ({
        ...state,
        status: isShown ? visible : hidden,
        height: isShown ? coveredHeight : 0,
        easing: 'easeOut',
        duration: 200,
      }));
    };
    // The keyboard can already be open.
    if (view.height < globalThis.innerHeight - minKeyboardHeight) updateKeyboard();
    view.addEventListener('resize', updateKeyboard);
    return () => view.removeEventListener('resize', updateKeyboard);
  }, [animatedKeyboardState]);
  // On phones, these are props for the sheet's view.
  return {};
};
