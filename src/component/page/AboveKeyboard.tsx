import { NavigationContext } from '@react-navigation/native';
import { createContext, type ReactNode, use, useCallback, useEffect, useRef, useState } from 'react';
import { Keyboard, type KeyboardEvent, TextInput, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { Constants } from '@/platform/build/constants';
import { measureInApp } from '@/platform/page/measureInApp';

const [showEvent, hideEvent] = Constants.isIos
  ? (['keyboardWillShow', 'keyboardWillHide'] as const)
  : (['keyboardDidShow', 'keyboardDidHide'] as const);

/** The last event of the open keyboard. Needed by pages and dialogs that open while it is visible. */
let keyboard: KeyboardEvent | undefined;
Keyboard.addListener(showEvent, (event) => {
  keyboard = event;
});
Keyboard.addListener(hideEvent, () => {
  keyboard = undefined;
});

/** Whether a parent already adjusts to the keyboard. */
const IsAdjusted = createContext(false);

const KeyboardAwareView = ({ children }: { children: ReactNode }) => {
  const view = useRef<View>(null);
  const hasFocus = useRef(false);
  const page = use(NavigationContext);
  const [coveredHeight, setCoveredHeight] = useState(0);
  const insets = use(SafeAreaInsetsContext);

  const adjustToKeyboard = useCallback(() => {
    const event = keyboard;
    if (!event) return;
    // Fields of web pages aren't reported as focused. On iPhones, web pages adjust themselves.
    const isForWebPage = () =>
      Constants.isAndroid && page?.isFocused() === true && !TextInput.State.currentlyFocusedInput();
    const isForThisView = hasFocus.current || isForWebPage();
    if (!isForThisView) return;
    const { screenY: keyboardTop } = event.endCoordinates;
    measureInApp(view.current, (_left, top, _width, height) => {
      Keyboard.scheduleLayoutAnimation(event);
      // With reduced motion, iPhones report 0 when the keyboard is hidden.
      setCoveredHeight(keyboardTop === 0 ? 0 : Math.max(0, top + height - keyboardTop));
    });
  }, [page]);
  useEffect(() => {
    const listeners = [
      Keyboard.addListener(showEvent, adjustToKeyboard),
      Keyboard.addListener(hideEvent, (event) => {
        Keyboard.scheduleLayoutAnimation(event);
        setCoveredHeight(0);
      }),
    ];
    return () => listeners.forEach((listener) => listener.remove());
  }, [adjustToKeyboard]);
  return (
    <View
      ref={view}
      collapsable={false}
      pointerEvents="box-none"
      style={{ flex: 1 }}
      // When the focus moves from another view, the keyboard emits no event.
      onFocus={() => {
        hasFocus.current = true;
        adjustToKeyboard();
      }}
      onBlur={() => {
        hasFocus.current = false;
      }}
    >
      <SafeAreaInsetsContext
        // The keyboard also covers the bottom inset.
        value={insets && coveredHeight > 0 ? { ...insets, bottom: 0 } : insets}
      >
        <IsAdjusted value>{children}</IsAdjusted>
      </SafeAreaInsetsContext>
      {coveredHeight > 0 && <View style={{ height: coveredHeight }} />}
    </View>
  );
};

/**
 * Ends above the keyboard while one of its fields is focused. Pages and dialogs are wrapped in it, and sheets adjust themselves,
 * so no other view needs to handle the keyboard.
 */
export const AboveKeyboard = ({ children }: { children: ReactNode }) =>
  use(IsAdjusted) ? children : <KeyboardAwareView>{children}</KeyboardAwareView>;
