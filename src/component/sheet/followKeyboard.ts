import { useBottomSheetInternal } from '@gorhom/bottom-sheet';
import type { FocusEvent } from 'react-native';

/** A sheet makes room for the keyboard as soon as it knows that one of its own fields has called it. */
export const useFollowKeyboard = () => {
  const { animatedKeyboardState } = useBottomSheetInternal();
  const tell = (target?: number) => animatedKeyboardState.set((state) => ({ ...state, target }));
  return {
    onFocus: ({ nativeEvent }: FocusEvent) => tell(nativeEvent.target),
    onBlur: () => tell(),
  };
};
