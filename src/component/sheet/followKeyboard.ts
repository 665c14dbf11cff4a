import { useBottomSheetInternal } from '@gorhom/bottom-sheet';
import { useEffect } from 'react';
import { type FocusEvent, Keyboard, TextInput } from 'react-native';
import { Constants } from '@/platform/build/constants';

/** Any number will do for a field of a web page, of which the phone tells none. */
const webField = -1;

/** A sheet makes room for the keyboard as soon as it knows that one of its own fields has called it. */
export const useFollowKeyboard = () => {
  const { animatedKeyboardState } = useBottomSheetInternal();
  const tell = (target?: number) => animatedKeyboardState.set((state) => ({ ...state, target }));
  useEffect(() => {
    // On iPhones, web pages make room by themselves.
    if (!Constants.isAndroid) return undefined;
    const listening = Keyboard.addListener('keyboardDidShow', () => {
      if (TextInput.State.currentlyFocusedInput()) return;
      animatedKeyboardState.set((state) => ({ ...state, target: webField }));
    });
    return () => listening.remove();
  }, [animatedKeyboardState]);
  return {
    onFocus: ({ nativeEvent }: FocusEvent) => tell(nativeEvent.target),
    onBlur: () => tell(),
  };
};
