import { NavigationContext } from '@react-navigation/native';
import { createContext, type ReactNode, use, useCallback, useEffect, useRef, useState } from 'react';
import { Keyboard, type KeyboardEvent, TextInput, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { Constants } from '@/platform/build/constants';
import { placeInWindow } from '@/platform/page/placeInWindow';

const [showing, hiding] = Constants.isIos
  ? (['keyboardWillShow', 'keyboardWillHide'] as const)
  : (['keyboardDidShow', 'keyboardDidHide'] as const);

/** The keyboard, as long as it is open: a new page or dialog may take it over from the last one. */
let keyboard: KeyboardEvent | undefined;
Keyboard.addListener(showing, (event) => {
  keyboard = event;
});
Keyboard.addListener(hiding, () => {
  keyboard = undefined;
});

/** Whether somebody around makes room already. */
const HasRoom = createContext(false);

const Room = ({ children }: { children: ReactNode }) => {
  const view = useRef<View>(null);
  const isTypedInto = useRef(false);
  const page = use(NavigationContext);
  const [covered, setCovered] = useState(0);
  const insets = use(SafeAreaInsetsContext);

  const makeRoom = useCallback(() => {
    const event = keyboard;
    // On Android, fields of web pages call the keyboard, too. On iPhones, these pages make room by themselves.
    const isForWebPage = () =>
      Constants.isAndroid && page?.isFocused() === true && !TextInput.State.currentlyFocusedInput();
    if (!event || !(isTypedInto.current || isForWebPage())) return;
    const { screenY } = event.endCoordinates;
    placeInWindow(view.current, (_left, top, _width, height) => {
      Keyboard.scheduleLayoutAnimation(event);
      // An iPhone that fades its keyboard in and out says 0 once that is gone.
      setCovered(screenY && Math.max(0, top + height - screenY));
    });
  }, [page]);
  useEffect(() => {
    const listeners = [
      Keyboard.addListener(showing, makeRoom),
      Keyboard.addListener(hiding, (event) => {
        Keyboard.scheduleLayoutAnimation(event);
        setCovered(0);
      }),
    ];
    return () => listeners.forEach((listener) => listener.remove());
  }, [makeRoom]);
  return (
    <View
      ref={view}
      collapsable={false}
      pointerEvents="box-none"
      style={{ flex: 1 }}
      // The keyboard stays where it is when another field takes it over: only this tells of that.
      onFocus={() => {
        isTypedInto.current = true;
        makeRoom();
      }}
      onBlur={() => {
        isTypedInto.current = false;
      }}
    >
      <SafeAreaInsetsContext value={insets && covered > 0 ? { ...insets, bottom: 0 } : insets}>
        <HasRoom value>{children}</HasRoom>
      </SafeAreaInsetsContext>
      {covered > 0 && <View style={{ height: covered }} />}
    </View>
  );
};

/**
 * Ends where the keyboard begins, as soon as something in it is typed into. Each page and each dialog stands in one, and
 * sheets rise by themselves: nothing else need know of the keyboard.
 */
export const AboveKeyboard = ({ children }: { children: ReactNode }) =>
  use(HasRoom) ? children : <Room>{children}</Room>;
