import { useBottomSheetInternal } from '@gorhom/bottom-sheet';
import { useEffect } from 'react';
import { type FocusEvent, Keyboard, TextInput } from 'react-native';
import { Constants } from '@/platform/build/constants';

/** Web page fields have no id, so any number is used. */
const webField = -1;

/** Lets the sheet adjust to the keyboard, by setting the focused field in the library's state. */
export const useFollowKeyboard = () => {
  const { animatedKeyboardState } = useBottomSheetInternal();
  const setTarget = (target?: number) => animatedKeyboardState.set((state) => ({ ...state, target }));
  useEffect(() => {
    // On iPhones, web pages adjust themselves.
    if (!Constants.isAndroid) return undefined;
    const subscription = Keyboard.addListener('keyboardDidShow', () => {
      // Without a focused native field, the keyboard belongs to a field of a web page.
      if (TextInput.State.currentlyFocusedInput()) return;
      animatedKeyboardState.set((state) => ({ ...state, target: webField }));
    });
    return () => subscription.remove();
  }, [animatedKeyboardState]);
  return {
    onFocus: ({ nativeEvent }: FocusEvent) => setTarget(nativeEvent.target),
    onBlur: () => setTarget(),
  };
};
