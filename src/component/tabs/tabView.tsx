import { Platform } from 'react-native';
import { type Route, TabView as Pages, type TabViewProps } from 'react-native-tab-view';
import { useRightToLeft } from '@/base/texts/useRightToLeft';

/**
 * What is only hidden can still be scrolled to: browsers do so for whatever gets the focus, and would leave the pages
 * standing askew.
 */
const cutOff = { flex: 1, overflowX: 'clip', overflowY: 'clip' };

const isBrowser = Platform.OS === 'web';

/** Pages side by side, which follow the finger. */
export const TabView = <T extends Route>({ style, ...props }: TabViewProps<T>) => (
  <Pages
    direction={useRightToLeft() ? 'rtl' : 'ltr'}
    // In browsers this would take the keyboard from whatever has it, also from a dialog above the pages.
    {...(isBrowser && { keyboardDismissMode: 'none' })}
    {...props}
    style={[isBrowser && cutOff, style]}
  />
);
